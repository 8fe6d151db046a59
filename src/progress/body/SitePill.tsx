import type { ViewStyle } from "react-native";
import { View } from "react-native";
import type { BODY_MAP_SITES } from "@/domain/day/body-map-sites";
import { numberFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";

interface SitePillProps {
  site: (typeof BODY_MAP_SITES)[number];
  value: number | null;
  /** Logs the girth; without it the pill is read-only. */
  onPress?: () => void;
}

const PILL = "min-h-32 flex-row items-center gap-4 rounded-full px-10";
const TEXT = "text-13";
/** Larger letters would lie over the next girth. */
const MAX_FONT_SCALE = 1.5;

/** One girth beside the figure. */
export function SitePill({ site: { field, side, top }, value, onPress }: SitePillProps) {
  const { t, locale } = useI18n();
  const label = t(`progress.bodyMap.sites.${field}`);
  const measured =
    value === null
      ? null
      : `${numberFormatFor(locale, { decimals: 2 }).format(value)} ${t("progress.bodyMap.unit")}`;
  const place: ViewStyle = { position: "absolute", top, [side]: 0 };

  const content = measured ? (
    <>
      <Text tone="inherit" maxFontSizeMultiplier={MAX_FONT_SCALE} className={cn(TEXT, "text-on-brand")}>
        {label}
      </Text>
      <Text
        tone="inherit"
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        className={cn(TEXT, "font-bold text-on-brand")}
      >
        {measured}
      </Text>
    </>
  ) : (
    <>
      {onPress ? <Icon n="ph-plus" s={12} className="text-brand-text" /> : null}
      <Text
        tone="inherit"
        maxFontSizeMultiplier={MAX_FONT_SCALE}
        className={cn(TEXT, onPress ? "text-brand-text" : "text-m-muted")}
      >
        {label}
      </Text>
    </>
  );
  const look = measured
    ? "bg-brand"
    : cn("border bg-surface", onPress ? "border-m-primary/30" : "border-border");
  return onPress ? (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      accessibilityValue={spokenValue(measured)}
      hitSlop={8}
      onPress={onPress}
      className={cn(PILL, look)}
      style={place}
    >
      {content}
    </Pressable>
  ) : (
    <View
      accessible
      accessibilityLabel={[label, measured].filter(Boolean).join(" ")}
      className={cn(PILL, look)}
      style={place}
    >
      {content}
    </View>
  );
}
