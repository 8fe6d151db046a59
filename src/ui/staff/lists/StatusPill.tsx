import { View } from "react-native";
import { cn } from "../../cn";
import { Text } from "../../Text";
import { statusTones } from "../../theme/palettes";
import { useIsDark } from "../../theme/ThemeProvider";

const TONES = ["amber", "green", "red", "neutral"] as const;
export type StatusTone = (typeof TONES)[number];

export interface StatusPillProps {
  /** Any other one counts as neutral. */
  tone?: StatusTone | (string & {});
  label: string;
  /** Places the pill; without it, it hugs its text at the start of the line. */
  className?: string;
}

/** The status of a record in a staff list. */
export function StatusPill({ tone = "neutral", label, className = "self-start" }: StatusPillProps) {
  const known = TONES.find((one) => one === tone) ?? "neutral";
  const { color, background } = statusTones(useIsDark())[known];
  return (
    <View
      className={cn("max-w-full rounded-full px-9 py-3", className)}
      style={{ backgroundColor: background }}
    >
      <Text numberOfLines={1} className="font-semibold text-12" style={{ color }}>
        {label}
      </Text>
    </View>
  );
}
