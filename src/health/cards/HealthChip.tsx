import { View } from "react-native";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Text } from "@/ui/Text";

export interface HealthChipProps {
  label: string;
  tone?: "success" | "warning" | "neutral";
}

const DOTS = { success: "bg-success", warning: "bg-warning", neutral: null } as const;

/** Rates the figure above it. */
export function HealthChip({ label, tone = "neutral" }: HealthChipProps) {
  const dot = DOTS[tone];
  const isOneLine = !useHasLargeFont();
  return (
    <View className="max-w-full flex-row items-center gap-6 self-start rounded-full bg-surface-2 px-10 py-4">
      {dot ? <View className={cn("size-8 rounded-full", dot)} /> : null}
      <Text
        variant="caption"
        adjustsFontSizeToFit={isOneLine}
        className={cn("shrink", dot ? "text-ink" : "text-ink-2")}
      >
        {label}
      </Text>
    </View>
  );
}
