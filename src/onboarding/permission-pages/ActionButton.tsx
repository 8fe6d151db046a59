import { Button, type ButtonProps } from "@/ui/Button";
import { cn } from "@/ui/cn";

/** A wide button of a permission page. It takes an equal share of its row unless its class says otherwise. */
export function ActionButton({ variant = "contained", className, ...rest }: ButtonProps) {
  return (
    <Button
      {...rest}
      variant={variant}
      size="large"
      color={variant === "contained" ? "primary" : "inherit"}
      className={cn("min-h-56 flex-1 rounded-full", className)}
      labelClassName="font-extrabold"
    />
  );
}
