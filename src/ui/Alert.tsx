import type { ReactNode } from "react";
import { View } from "react-native";
import { cn, defaultRadius } from "./cn";
import { Icon } from "./Icon";
import type { IconName } from "./icon-names";
import { Text } from "./Text";

interface Look {
  readonly box: string;
  readonly ink: string;
  readonly icon: IconName;
}

const LOOKS = {
  success: {
    box: "border-notice-success-border bg-notice-success",
    ink: "text-notice-success-ink",
    icon: "ph-check-circle",
  },
  info: { box: "border-notice-info-border bg-notice-info", ink: "text-notice-info-ink", icon: "ph-info" },
  warning: {
    box: "border-notice-warning-border bg-notice-warning",
    ink: "text-notice-warning-ink",
    icon: "ph-warning",
  },
  error: {
    box: "border-notice-error-border bg-notice-error",
    ink: "text-notice-error-ink",
    icon: "ph-warning-circle",
  },
} as const satisfies Record<string, Look>;

export type AlertSeverity = keyof typeof LOOKS;

export interface AlertProps {
  severity?: AlertSeverity;
  title?: string;
  /** Drawn at the end of the box. */
  action?: ReactNode;
  /** In place of the severity's own icon; false for none. */
  icon?: IconName | false;
  className?: string;
  children?: ReactNode;
}

/** An inline message, as opposed to a toast. */
export function Alert({ severity = "info", title, action, icon, className, children }: AlertProps) {
  const look = LOOKS[severity] ?? LOOKS.info;
  return (
    <View
      className={cn(
        "flex-row items-start border p-12",
        defaultRadius("rounded-14", className),
        look.box,
        className,
      )}
    >
      {icon === false ? null : <Icon n={icon ?? look.icon} s={22} className={cn("me-10", look.ink)} />}
      <View className="flex-1">
        {title ? (
          <Text tone="inherit" className={cn("mb-2 font-semibold text-16", look.ink)}>
            {title}
          </Text>
        ) : null}
        {typeof children === "string" ? (
          <Text tone="inherit" className={cn("text-14", look.ink)}>
            {children}
          </Text>
        ) : (
          children
        )}
      </View>
      {action ? <View className="ms-8 self-center">{action}</View> : null}
    </View>
  );
}
