import { Button, type ButtonProps } from "@/ui/Button";

/** A wide button of a permission page. */
export const ActionButton = ({ variant = "contained", ...rest }: ButtonProps) => (
  <Button
    {...rest}
    variant={variant}
    size="large"
    color={variant === "contained" ? "primary" : "inherit"}
    className="min-h-56 rounded-full px-16"
    labelClassName="font-extrabold"
  />
);
