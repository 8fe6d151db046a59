import { cloneElement, type PropsWithChildren, type ReactElement, useEffect, useState } from "react";
import { View } from "react-native";
import Animated, { FadeIn, useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { fromIsoDate } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { useI18n } from "@/i18n/provider";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import type { DayKey } from "@/platform/today";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { feedback } from "@/ui/feedback";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { readableTextColor, withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { DaySelectionOverlay } from "./DaySelectionOverlay";
import { HealthChip, type HealthChipProps } from "./HealthChip";

const PICKED_DAY = { weekday: "short", day: "numeric" } as const;

/** A chart or a row of labels that can show which day is picked. */
type Picked = ReactElement<{ selectedIndex?: number | null }>;

export interface HealthMetricCardProps {
  title: string;
  icon: IconName;
  /** "#RRGGBB" */
  accent: string;
  /** Null while there is none. */
  value: string | null;
  /** With this and `dates`, a day of the chart can be picked. */
  valueForDay?: (index: number) => string | null;
  dates?: readonly DayKey[];
  chart: Picked;
  labels: Picked;
  /** Rates `value`, which is that of the last day. */
  chip?: HealthChipProps | null;
  /** Called to log the metric. */
  onPress?: () => void;
}

/** One metric over a week. */
export function HealthMetricCard(props: HealthMetricCardProps) {
  const { title, icon, accent, value, valueForDay, dates, chart, labels, chip, onPress } = props;
  const { t, locale } = useI18n();
  const reducedMotion = useReducedMotion();
  const isDark = useIsDark();
  // The day and not its index, which changes at midnight.
  const [pickedDay, setPickedDay] = useState<DayKey>();

  const place = pickedDay ? (dates?.indexOf(pickedDay) ?? -1) : -1;
  const selectedIndex = place < 0 ? null : place;
  const shown = selectedIndex === null || !valueForDay ? value : valueForDay(selectedIndex);
  const text = shown ?? t("mobile.health.noData");
  const figure = `${selectedIndex} ${text}`;
  const [last, setLast] = useState({ figure, rises: false });
  if (last.figure !== figure) setLast({ figure, rises: !reducedMotion });
  const canPick = valueForDay !== undefined && dates !== undefined;
  const pick = (index: number) => {
    feedback("select");
    setPickedDay(index === selectedIndex ? undefined : dates?.[index]);
  };
  // The chip rates the last day, so it doesn't apply to another one.
  const isOtherDay = selectedIndex !== null && selectedIndex !== (dates?.length ?? 0) - 1;
  const spoken = `${title}: ${text}${chip?.label && !isOtherDay ? `, ${chip.label}` : ""}`;

  return (
    <Card
      className="w-full grow gap-10 p-14"
      // Its days are buttons of their own: as one element none of them could be reached.
      accessible={!canPick}
      accessibilityLabel={spoken}
    >
      <View className="gap-4">
        <View className="min-h-20 flex-row items-center gap-6">
          <Icon n={icon} s={15} color={accent} className="shrink-0" />
          <Text
            tone="secondary"
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.8}
            className="shrink font-semibold text-13"
          >
            {title}
          </Text>
          {pickedDay && selectedIndex !== null ? (
            <Animated.View
              entering={reducedMotion ? undefined : FadeIn.duration(160)}
              // Its edges take no room: the figure below must not move when a day is picked.
              className="-my-2 ms-auto rounded-full px-6 py-2"
              style={{ backgroundColor: withAlpha(accent, 0x22 / 0xff) }}
            >
              <Text className="font-bold text-11" style={{ color: readableTextColor(accent, isDark) }}>
                {dateFormatFor(locale, PICKED_DAY).format(fromIsoDate(pickedDay))}
              </Text>
            </Animated.View>
          ) : null}
        </View>
        <Figure key={figure} rises={last.rises}>
          <Text
            tone={shown === null ? "secondary" : "primary"}
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.7}
            style={TABULAR_NUMS}
            className={cn("text-22", shown === null ? "font-semibold" : "font-bold")}
          >
            {text}
          </Text>
        </Figure>
        {onPress ? (
          <Pressable
            pressScale="none"
            onPress={onPress}
            accessibilityLabel={spoken}
            className="absolute inset-0"
          />
        ) : null}
      </View>
      <View className="gap-6">
        {canPick ? cloneElement(chart, { selectedIndex }) : chart}
        {canPick ? cloneElement(labels, { selectedIndex }) : labels}
        {canPick ? (
          <DaySelectionOverlay
            dates={dates}
            saidOf={(index) => `${title}: ${valueForDay(index) ?? t("mobile.health.noData")}`}
            selectedIndex={selectedIndex}
            onSelect={pick}
          />
        ) : null}
      </View>
      <View aria-hidden={isOtherDay} className={cn("min-h-24 grow justify-end", isOtherDay && "opacity-0")}>
        {chip ? <HealthChip {...chip} /> : null}
      </View>
    </Card>
  );
}

/**
 * Rises into place. Without `entering`: in a browser, Reanimated takes a view with initial values of its own out of the
 * layout once it has entered, so the chart would cover it.
 */
function Figure({ rises, children }: PropsWithChildren<{ rises: boolean }>) {
  const risen = useSharedValue(rises ? 0 : 1);
  useEffect(() => risen.set(withTiming(1, { duration: 220 })), [risen]);
  const style = useAnimatedStyle(() => ({
    opacity: risen.get(),
    transform: [{ translateY: 6 * (1 - risen.get()) }],
  }));
  return <Animated.View style={style}>{children}</Animated.View>;
}
