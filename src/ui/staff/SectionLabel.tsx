import type { ReactNode } from "react";
import { cn } from "../cn";
import { Text } from "../Text";

export function SectionLabel({ children, className }: { children?: ReactNode; className?: string }) {
  return (
    <Text
      tone="secondary"
      className={cn("font-semibold text-12 uppercase", className)}
      style={{ letterSpacing: 0.9 }}
    >
      {children}
    </Text>
  );
}
