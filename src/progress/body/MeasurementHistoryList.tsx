import { View } from "react-native";
import { writtenDate } from "@/domain/dates";
import { BODY_MAP_SITES } from "@/domain/day/body-map-sites";
import { dateFormatFor, numberFormatFor } from "@/domain/formatters";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import type { Translate } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { EVEN_DIGITS } from "@/ui/even-digits";
import { useRowsInReach } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { ManageButtons } from "./ManageButtons";

/** A line ends between two values, never within one. */
const UNBROKEN_SPACE = "\u00a0";

export interface HistoryEntry {
  row: MeasurementDay;
  dateLabel: string;
  valuesLabel: string;
}

/** Days on which something was measured. A weight alone is none: it stands in its own table. */
export function measurementHistory(
  measurements: readonly MeasurementDay[],
  language: string,
  t: Translate,
): HistoryEntry[] {
  const dates = dateFormatFor(language, { day: "2-digit", month: "short", year: "numeric" });
  const tenths = numberFormatFor(language, { decimals: 1 });
  return measurements.flatMap((row) => {
    const date = writtenDate(row.date);
    const values = BODY_MAP_SITES.flatMap(({ field }) => {
      const value = enteredNumber(row[field]);
      if (value === null) return [];
      const parts = [t(`progress.bodyMap.sites.${field}`), tenths.format(value), t("progress.bodyMap.unit")];
      return [parts.join(UNBROKEN_SPACE)];
    });
    if (!row.id || !date || values.length === 0) return [];
    return [{ row, dateLabel: dates.format(date), valuesLabel: values.join(" · ") }];
  });
}

interface MeasurementHistoryListProps {
  entries: readonly HistoryEntry[];
  canManage: boolean;
  isBusy: boolean;
  /** All values of a day, on as many lines as they need. */
  isWhole?: boolean;
  onEdit: (row: MeasurementDay) => void;
  onDelete: (entry: HistoryEntry) => void;
}

export function MeasurementHistoryList({
  entries,
  canManage,
  isBusy,
  isWhole = false,
  onEdit,
  onDelete,
}: MeasurementHistoryListProps) {
  const inReach = useRowsInReach(entries.length);
  return entries.slice(0, inReach).map((entry, index) => (
    <View
      key={entry.row.id}
      className={cn("min-h-44 flex-row items-center gap-12 py-4", index > 0 && "border-border border-t")}
    >
      <Text className="min-w-92 font-semibold text-13" style={EVEN_DIGITS}>
        {entry.dateLabel}
      </Text>
      <Text
        numberOfLines={isWhole ? undefined : 1}
        tone="secondary"
        className="flex-1 text-13"
        style={EVEN_DIGITS}
      >
        {entry.valuesLabel}
      </Text>
      {canManage ? (
        <ManageButtons disabled={isBusy} onEdit={() => onEdit(entry.row)} onDelete={() => onDelete(entry)} />
      ) : null}
    </View>
  ));
}
