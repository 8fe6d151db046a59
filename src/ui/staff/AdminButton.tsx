import { Button, type ButtonProps } from "../Button";
import { cn } from "../cn";

const VARIANTS = {
  primary: { variant: "contained", color: "primary" },
  tonal: { variant: "contained", color: "primary" },
  secondary: { variant: "outlined", color: "primary" },
  ghost: { variant: "text", color: "primary" },
  destructive: { variant: "contained", color: "error" },
  destructiveGhost: { variant: "text", color: "error" },
} as const;

const SIZES = {
  default: { size: "medium", fullWidth: false, className: "" },
  sm: { size: "small", fullWidth: false, className: "" },
  full: { size: "large", fullWidth: true, className: "" },
  block: { size: "large", fullWidth: true, className: "mt-10" },
} as const;

export interface AdminButtonProps extends Omit<ButtonProps, "variant" | "size"> {
  variant?: keyof typeof VARIANTS;
  size?: keyof typeof SIZES;
  onClick?: ButtonProps["onPress"];
}

export function AdminButton({
  variant = "secondary",
  size = "default",
  className,
  onClick,
  onPress = onClick,
  ...rest
}: AdminButtonProps) {
  const sizes = SIZES[size] ?? SIZES.default;
  return (
    <Button
      {...(VARIANTS[variant] ?? VARIANTS.secondary)}
      {...sizes}
      {...rest}
      onPress={onPress}
      className={cn(sizes.className, className)}
    />
  );
}
