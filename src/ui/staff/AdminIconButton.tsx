import { cn, defaultRadius } from "../cn";
import { Badge } from "../forms/Badge";
import { IconButton, type IconButtonProps } from "../IconButton";
import type { IconName } from "../icon-names";

export interface AdminIconButtonProps
  extends Pick<IconButtonProps, "onPress" | "disabled" | "className" | "isIrreversible"> {
  icon: IconName;
  /** For screen readers; not shown. */
  label: string;
  shape?: "square" | "circle";
  variant?: "outline" | "filled" | "ghost";
  tone?: "default" | "danger";
  active?: boolean;
  /** A count over the corner. */
  badge?: number | string | null;
  size?: number;
  iconSize?: number;
  onClick?: IconButtonProps["onPress"];
}

type Look = Pick<AdminIconButtonProps, "variant" | "tone" | "active">;

function surfaceOf({ variant, tone, active }: Look): string {
  if (variant === "outline") return active ? "border border-m-primary" : "border border-m-divider";
  if (variant !== "filled") return "";
  if (tone === "danger") return "bg-m-error";
  return active ? "bg-m-primary" : "bg-m-action";
}

function iconColorOf({ variant, tone, active }: Look): string {
  if (tone !== "danger" && !active) return "text-m-text";
  if (variant === "filled") return tone === "danger" ? "text-m-on-error" : "text-m-on-primary";
  return tone === "danger" ? "text-m-error" : "text-brand-text";
}

/** A button of the staff workspaces that shows an icon alone. */
export function AdminIconButton({
  icon,
  label,
  shape = "square",
  variant = "outline",
  tone = "default",
  active = false,
  badge,
  size = 40,
  iconSize = Math.max(13, Math.round(size * 0.42)),
  onClick,
  onPress = onClick,
  disabled,
  isIrreversible,
  className,
}: AdminIconButtonProps) {
  const look = { variant, tone, active };
  const button = (
    <IconButton
      n={icon}
      s={iconSize}
      size={size}
      accessibilityLabel={label}
      onPress={onPress}
      disabled={disabled}
      isIrreversible={isIrreversible}
      className={cn(
        defaultRadius(shape === "circle" ? "rounded-full" : "rounded-12", className),
        surfaceOf(look),
        className,
      )}
      iconClassName={iconColorOf(look)}
    />
  );
  return badge ? <Badge count={Number(badge) || 0}>{button}</Badge> : button;
}
