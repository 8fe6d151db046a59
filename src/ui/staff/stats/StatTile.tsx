import type { ReactNode } from "react";
import { View } from "react-native";
import { cn, defaultRadius } from "../../cn";
import { Text } from "../../Text";

const SIZES = {
  sm: { radius: "rounded-8", padding: "p-10", value: "text-18 font-medium", unit: "text-12" },
  md: { radius: "rounded-8", padding: "p-12", value: "text-22 font-medium", unit: "text-12" },
  lg: { radius: "rounded-12", padding: "p-14", value: "text-28 font-normal", unit: "text-12" },
  xl: { radius: "rounded-12", padding: "p-16", value: "text-36 font-light", unit: "text-13" },
} as const;

const HINTS = { muted: "text-ink-2", up: "text-success-letters", down: "text-danger" } as const;

interface StatTileProps {
  label: string;
  value: ReactNode;
  unit?: string | null;
  hint?: string | null;
  hintTone?: keyof typeof HINTS;
  size?: keyof typeof SIZES;
  tone?: "default" | "accent";
  align?: "start" | "center";
  className?: string;
}

/** One figure with its label. */
export function StatTile({
  label,
  value,
  unit,
  hint,
  hintTone = "muted",
  size = "md",
  tone = "default",
  align = "start",
  className,
}: StatTileProps) {
  const sizes = SIZES[size] ?? SIZES.md;
  const isAccent = tone === "accent";
  const centered = align === "center" && "text-center";
  return (
    <View
      className={cn(
        "min-w-0",
        defaultRadius(sizes.radius, className),
        sizes.padding,
        isAccent ? "bg-brand/10" : "bg-surface-2",
        className,
      )}
    >
      <Text tone="secondary" numberOfLines={1} className={cn("font-medium text-12", centered)}>
        {label}
      </Text>
      <Text
        tone="inherit"
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.6}
        className={cn("mt-4", sizes.value, isAccent ? "text-brand-text" : "text-ink", centered)}
        style={{ fontVariant: ["tabular-nums"] }}
      >
        {value}
        {unit ? (
          <Text tone="secondary" className={cn("font-normal", sizes.unit)}>
            {` ${unit}`}
          </Text>
        ) : null}
      </Text>
      {hint ? (
        <Text
          tone="inherit"
          numberOfLines={1}
          className={cn("mt-4 text-12", HINTS[hintTone] ?? HINTS.muted, centered)}
        >
          {hint}
        </Text>
      ) : null}
    </View>
  );
}
