import { View } from "react-native";
import { Text } from "../Text";
import { useAppTheme } from "../theme/ThemeProvider";
import { Case } from "./Case";

// Written out in full: the stylesheet is generated from the class names in the source.
const TOKENS = [
  "bg-brand",
  "bg-brand-hover",
  "bg-brand-tint",
  "bg-brand-text",
  "bg-on-brand",
  "bg-bg",
  "bg-surface",
  "bg-surface-2",
  "bg-border",
  "bg-ink",
  "bg-ink-2",
  "bg-ink-3",
  "bg-recovery-recovering",
  "bg-recovery-partial",
  "bg-recovery-rested",
  "bg-muscle-base",
  "bg-muscle-outline",
  "bg-success",
  "bg-warning",
  "bg-danger",
  "bg-success-letters",
  "bg-warning-letters",
  "bg-focus",
  "bg-alert/15",
  "bg-m-selected",
  "bg-m-primary",
  "bg-chip-selected",
  "bg-metric-peach-fill",
  "bg-notice-error-border",
  "bg-accent-300",
  "bg-scrim-medium",
];
const RADII = ["rounded-4", "rounded-8", "rounded-14", "rounded-16", "rounded-card", "rounded-full"];

export default function ColorsBench() {
  const { palette } = useAppTheme();
  return (
    <>
      <Case name="classes" className="flex-row flex-wrap gap-8">
        {TOKENS.map((name) => (
          <View key={name} className="w-116">
            <View className={`h-32 rounded-8 border border-border ${name}`} />
            <Text variant="caption" numberOfLines={1}>
              {name.slice(3)}
            </Text>
          </View>
        ))}
      </Case>
      <Case name="palette" className="flex-row flex-wrap gap-8">
        {Object.entries(palette).map(([name, color]) => (
          <View key={name} className="w-116">
            <View className="h-32 rounded-8 border border-border" style={{ backgroundColor: color }} />
            <Text variant="caption" numberOfLines={1}>
              {`m-${name}`}
            </Text>
          </View>
        ))}
      </Case>
      <Case name="corners" className="flex-row flex-wrap gap-8">
        {RADII.map((name) => (
          <View key={name} className={`h-56 w-56 border-1.5 border-ink bg-surface ${name}`} />
        ))}
      </Case>
    </>
  );
}
