import type { ReactNode } from "react";
import { View } from "react-native";
import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Paper } from "@/ui/Paper";
import { Pressable } from "@/ui/Pressable";
import { StatusPill, type StatusTone } from "@/ui/staff/lists/StatusPill";
import { Text } from "@/ui/Text";

interface ReportCardProps {
  isOpen: boolean;
  onToggle: () => void;
  kind: string;
  tone: StatusTone | undefined;
  title: string;
  titleLines: number | undefined;
  meta: string;
  trailing: ReactNode;
  /** The details, shown while the card is open. */
  children: ReactNode;
}

/** A path reads from left to right, also between Arabic words. */
export const asPath = (path: string): string => `\u2066${path}\u2069`;

/** Local date and time. */
export function writtenMoment(value: string | null | undefined, locale: string): string {
  const moment = parseTimestamp(value);
  const style = { dateStyle: "medium", timeStyle: "short" } as const;
  return moment ? dateFormatFor(locale, style).format(moment) : "—";
}

export const PlainPill = ({ label }: { label: string }) => (
  <View className="rounded-full bg-m-action px-8 py-3">
    <Text className="font-semibold text-12">{label}</Text>
  </View>
);

/** A report in one row, which opens to its details. With a large system font its texts have a row of their own. */
export function ReportCard({
  isOpen,
  onToggle,
  kind,
  tone,
  title,
  titleLines,
  meta,
  trailing,
  children,
}: ReportCardProps) {
  const isLarge = useHasLargeFont();
  return (
    <Paper className="overflow-hidden">
      <Pressable
        pressScale="none"
        aria-expanded={isOpen}
        onPress={onToggle}
        className={cn(
          "-outline-offset-2 flex-row items-center gap-10 p-12 active:bg-m-action",
          isLarge && "flex-wrap",
        )}
      >
        <StatusPill tone={tone} label={kind} className="shrink-0" />
        <View className={cn("gap-2", isLarge ? "w-full" : "min-w-0 flex-1")}>
          <Text
            numberOfLines={titleLines}
            className="font-semibold text-13"
            style={{ textAlign: ALIGN_TO_START }}
          >
            {title}
          </Text>
          <Text tone="secondary" numberOfLines={1} className="text-12" style={{ textAlign: ALIGN_TO_START }}>
            {meta}
          </Text>
        </View>
        {trailing ? <View className="flex-row items-center gap-6">{trailing}</View> : null}
      </Pressable>
      {isOpen ? <View className="gap-10 border-m-divider border-t p-12">{children}</View> : null}
    </Paper>
  );
}
