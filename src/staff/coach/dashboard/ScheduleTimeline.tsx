import { useEffect, useRef, useState } from "react";
import { type LayoutChangeEvent, ScrollView, View } from "react-native";
import Svg, { Line } from "react-native-svg";
import { dateFormatFor } from "@/domain/formatters";
import { clamp, roundTo } from "@/domain/numbers";
import type { DailyScheduleLayout, ScheduleBlock } from "@/domain/staff/daily-schedule";
import { useI18n } from "@/i18n/provider";
import { type Translate, textOr } from "@/i18n/translate";
import { now, timeOfDay } from "@/platform/clock";
import { ALIGN_TO_START, isRtlLayout } from "@/platform/text/layout-direction";
import { scrollOffsetFor } from "@/platform/touch/scroll-place";
import { cn } from "@/ui/cn";
import { useFontScaledSize, useHasLargeFont } from "@/ui/font-scaling";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { scheduleTypeColors } from "@/ui/theme/palettes";
import { useAppTheme, useIsDark } from "@/ui/theme/ThemeProvider";

const useNameWidth = () => useFontScaledSize(72, 104);
const SCHEDULE_TIMELINE_WIDTH = 520;
/** The two lines of a long name, in Arabic. */
const NAME = 46;
/** Only with large letters does a name take two lines: the next one mustn't look like its third. */
const useRowHeight = () => useFontScaledSize(NAME, 48) + (useHasLargeFont() ? 10 : 0);
/** Between a row and its appointment. */
const AROUND_PILL = 7;
const NARROWEST_PILL = 96;
/** What the texts of a short appointment need at the most. */
const WIDEST_TEXTS = 144;
const HOUR = 44;
/** The part of `HOUR` that the label itself takes. */
const HOUR_NAME = 36;
const BETWEEN_HOURS = 4;
const BEFORE_NEXT = 16;

const pointsOf = (percent: number) => (percent / 100) * SCHEDULE_TIMELINE_WIDTH;

const startOf = ({ offsetPercent }: ScheduleBlock) => pointsOf(offsetPercent);

/** "1.5 hr", with a point in every language. */
const lengthText = (minutes: number, t: Translate): string =>
  minutes >= 60
    ? t("staffDashboard.hoursShort", { count: roundTo(minutes / 60, 1) })
    : t("staffDashboard.minutesShort", { count: minutes });

function Pill({ block, onPress }: { block: ScheduleBlock; onPress: () => void }) {
  const { t, locale } = useI18n();
  const colors = scheduleTypeColors(useIsDark());
  const { sessionType: type, startMinutes } = block;
  const { background, border, text } = Object.hasOwn(colors, type)
    ? colors[type as keyof typeof colors]
    : colors.online;
  const label = textOr(t, `coach.calendar.sessionType.${type}`, type);
  const length = lengthText(block.durationMinutes, t);
  const time = dateFormatFor(locale, { hour: "numeric", minute: "2-digit" }).format(
    timeOfDay(0, startMinutes),
  );
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={[block.clientName ?? t("chat.clientFallback"), label, time].join(", ")}
      accessibilityValue={spokenValue(length)}
      hitSlop={{ top: AROUND_PILL, bottom: AROUND_PILL }}
      onPress={onPress}
      className={cn(
        "absolute flex-row items-center justify-between gap-6 rounded-full px-10",
        block.status === "completed" && "opacity-60",
      )}
      style={{
        top: AROUND_PILL,
        bottom: AROUND_PILL,
        start: startOf(block),
        minWidth: Math.max(NARROWEST_PILL, pointsOf(block.widthPercent)),
        backgroundColor: background,
        borderColor: border,
        borderWidth: 1.5,
      }}
    >
      <Text tone="inherit" staysOneLine className="shrink font-semibold text-12" style={{ color: text }}>
        {label}
      </Text>
      <Text tone="inherit" staysOneLine className="shrink-0 text-12" style={{ color: text }}>
        {length}
      </Text>
    </Pressable>
  );
}

function HourLines({ hours, height }: { hours: readonly number[]; height: number }) {
  const { palette } = useAppTheme();
  return (
    <Svg
      width={SCHEDULE_TIMELINE_WIDTH}
      height={height}
      pointerEvents="none"
      style={{ position: "absolute", start: 0, top: 0 }}
    >
      {hours.map((hour, index) => {
        const from = (index / (hours.length - 1)) * (SCHEDULE_TIMELINE_WIDTH - 1) + 0.5;
        const x = isRtlLayout ? SCHEDULE_TIMELINE_WIDTH - from : from;
        return (
          <Line
            key={hour}
            x1={x}
            x2={x}
            y1={0}
            y2={height}
            stroke={palette.divider}
            strokeDasharray={[3, 4]}
          />
        );
      })}
    </Svg>
  );
}

/** On a long day, or with large letters, there is only room to label every few hours. */
function useNamedHours(hours: readonly number[]): number[] {
  const name = useFontScaledSize(HOUR_NAME, HOUR_NAME);
  const last = hours.length - 1;
  const apart = SCHEDULE_TIMELINE_WIDTH / last;
  const step = Math.ceil(useFontScaledSize(HOUR, HOUR) / apart);
  // The first and the last label are beside their lines, so that large ones overlap their neighbours.
  const areNeighboursCovered = name > HOUR_NAME && step * apart < 1.5 * name + BETWEEN_HOURS;
  const isCovered = (index: number) => areNeighboursCovered && [step, last - step].includes(index);
  return hours.flatMap((_, index) => (index % step === 0 && !isCovered(index) ? [index] : []));
}

/** The first label begins at its line, the last one ends there, the others have it in their middle. */
function HourLabels({ hours }: { hours: readonly number[] }) {
  const { locale } = useI18n();
  const format = dateFormatFor(locale, { hour: "numeric" });
  const last = hours.length - 1;
  const width = useFontScaledSize(HOUR, HOUR);
  const named = useNamedHours(hours);
  return (
    <View style={{ height: useFontScaledSize(24, 24) }}>
      {hours.map((hour, index) => {
        if (!named.includes(index)) return null;
        const shift = index === 0 ? 0 : index === last ? width : width / 2;
        return (
          <View
            key={hour}
            className={cn(
              "absolute top-4",
              index === 0 ? "items-start" : index === last ? "items-end" : "items-center",
            )}
            style={{ start: (index / last) * SCHEDULE_TIMELINE_WIDTH - shift, width }}
          >
            <Text staysOneLine className="text-12 text-m-muted">
              {format.format(timeOfDay(hour))}
            </Text>
          </View>
        );
      })}
    </View>
  );
}

/** Where the hour labels are: if the view began within one, "10 PM" would read as "0 PM" or as "PM". */
function useHourLabelPlaces(hours: readonly number[]) {
  const width = useFontScaledSize(HOUR_NAME, HOUR_NAME);
  return useNamedHours(hours).map((index) => {
    const line = (index / (hours.length - 1)) * SCHEDULE_TIMELINE_WIDTH;
    const start = clamp(line - width / 2, 0, SCHEDULE_TIMELINE_WIDTH - width);
    return { start, end: start + width };
  });
}

/** Scrolls a timeline so that what comes next is in view: today's first appointments may be over. */
function useScrolledToNext({ blocks, hours }: DailyScheduleLayout, width: number, isToday: boolean) {
  const timeline = useRef<ScrollView>(null);
  const [view, setView] = useState(0);
  const labels = useHourLabelPlaces(hours);
  useEffect(() => {
    const time = new Date(now());
    const minutes = isToday ? time.getHours() * 60 + time.getMinutes() : 0;
    const next = blocks.find(({ endMinutes }) => endMinutes > minutes) ?? blocks[0];
    if (!next || view === 0) return;
    const farthest = Math.max(0, width - view);
    const before = clamp(startOf(next) - BEFORE_NEXT, 0, farthest);
    const start = labels.find((label) => label.start < before && before < label.end)?.start ?? before;
    const fromLeft = isRtlLayout ? farthest - start : start;
    timeline.current?.scrollTo({ x: scrollOffsetFor(fromLeft, farthest), animated: false });
  }, [blocks, labels, width, view, isToday]);
  return {
    ref: timeline,
    onLayout: ({ nativeEvent }: LayoutChangeEvent) => setView(nativeEvent.layout.width),
  };
}

interface ScheduleTimelineProps {
  layout: DailyScheduleLayout;
  isToday: boolean;
  onPress: () => void;
}

/** A day's appointments on a scrollable axis of hours. */
export function ScheduleTimeline({ layout, isToday, onPress }: ScheduleTimelineProps) {
  const { blocks, hours } = layout;
  const { t } = useI18n();
  const rowHeight = useRowHeight();
  // The last appointment may end after the axis does.
  const width = Math.max(
    SCHEDULE_TIMELINE_WIDTH,
    ...blocks.map((block) => startOf(block) + Math.max(WIDEST_TEXTS, pointsOf(block.widthPercent))),
  );
  const scroller = useScrolledToNext(layout, width, isToday);
  return (
    <View className="flex-row">
      <View style={{ width: useNameWidth() }}>
        {blocks.map(({ id, clientName }) => (
          <View key={id} className="justify-center pe-8" style={{ height: rowHeight }}>
            <Text numberOfLines={1} className="font-semibold text-13" style={{ textAlign: ALIGN_TO_START }}>
              {clientName ?? t("chat.clientFallback")}
            </Text>
          </View>
        ))}
      </View>
      <ScrollView {...scroller} horizontal showsHorizontalScrollIndicator={false} className="flex-1">
        <View style={{ width }}>
          <HourLines hours={hours} height={blocks.length * rowHeight} />
          {blocks.map((block) => (
            <View key={block.id} style={{ height: rowHeight }}>
              <Pill block={block} onPress={onPress} />
            </View>
          ))}
          <HourLabels hours={hours} />
        </View>
      </ScrollView>
    </View>
  );
}
