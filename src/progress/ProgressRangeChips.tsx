import { View } from "react-native";
import { PROGRESS_RANGES, type ProgressRange } from "@/domain/day/progress-sections";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";
import { QuietTab } from "./QuietTab";

interface ProgressRangeChipsProps {
  rangeKey: ProgressRange;
  onRangeChange: (range: ProgressRange) => void;
  /** One connected row, as coaches see it. */
  segmented?: boolean;
}

const RANGES = Object.keys(PROGRESS_RANGES) as ProgressRange[];

/** How far back the charts go. */
export function ProgressRangeChips({ rangeKey, onRangeChange, segmented = false }: ProgressRangeChipsProps) {
  const { t } = useI18n();
  return (
    <View
      accessibilityRole="tablist"
      accessibilityLabel={t("progress.range.label")}
      className={
        segmented ? "flex-row self-start rounded-full bg-m-action p-2" : "flex-row flex-wrap gap-x-4 gap-y-8"
      }
    >
      {RANGES.map((range) => {
        const isChosen = range === rangeKey;
        const props = { label: t(`progress.range.${range}`), onPress: () => onRangeChange(range) };
        return segmented ? (
          <QuietTab key={range} selected={isChosen} className="px-8" {...props} />
        ) : (
          <Chip key={range} size="small" accessibilityRole="tab" selected={isChosen} {...props} />
        );
      })}
    </View>
  );
}
