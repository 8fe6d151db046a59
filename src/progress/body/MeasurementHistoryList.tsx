import { View } from "react-native";
import { parseWallTime } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import type { Translate } from "@/i18n/translate";
import { cn } from "@/ui/cn";
import { useIncrementalRowCount } from "@/ui/scroll-end";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { ManageButtons } from "./ManageButtons";
import { GIRTHS, measuredValues } from "./measured-values";

export interface HistoryEntry {
  row: MeasurementDay;
  dateLabel: string;
  valuesLabel: string;
}

/** Without this, a body fat without a weight would be in no list, and could never be deleted. */
const onlyBodyFat = (row: MeasurementDay, language: string, t: Translate): string =>
  enteredNumber(row.weight) === null ? measuredValues(row, language, t, ["bodyFat"]) : "";

/** Days with measurements other than the weight, which has a table of its own. */
export function measurementHistory(
  measurements: readonly MeasurementDay[],
  language: string,
  t: Translate,
): HistoryEntry[] {
  const dates = dateFormatFor(language, { day: "2-digit", month: "short", year: "numeric" });
  return measurements.flatMap((row) => {
    const date = parseWallTime(row.date);
    const valuesLabel = measuredValues(row, language, t, GIRTHS) || onlyBodyFat(row, language, t);
    if (!row.id || !date || !valuesLabel) return [];
    return [{ row, dateLabel: dates.format(date), valuesLabel }];
  });
}

interface MeasurementHistoryListProps {
  entries: readonly HistoryEntry[];
  canManage: boolean;
  isBusy: boolean;
  onEdit: (row: MeasurementDay) => void;
  onDelete: (entry: HistoryEntry) => void;
}

export function MeasurementHistoryList({
  entries,
  canManage,
  isBusy,
  onEdit,
  onDelete,
}: MeasurementHistoryListProps) {
  const rowCount = useIncrementalRowCount(entries.length);
  return entries.slice(0, rowCount).map((entry, index) => (
    <View
      key={entry.row.id}
      className={cn("min-h-44 flex-row items-center gap-12 py-4", index > 0 && "border-border border-t")}
    >
      <View className="min-w-0 flex-1">
        <Text className="font-semibold text-13" style={TABULAR_NUMS}>
          {entry.dateLabel}
        </Text>
        <Text tone="secondary" className="text-13" style={TABULAR_NUMS}>
          {entry.valuesLabel}
        </Text>
      </View>
      {canManage ? (
        <ManageButtons
          date={entry.dateLabel}
          disabled={isBusy}
          onEdit={() => onEdit(entry.row)}
          onDelete={() => onDelete(entry)}
        />
      ) : null}
    </View>
  ));
}
