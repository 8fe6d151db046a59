import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import type { ExerciseViewMode } from "@/domain/training/exercise-list";
import { useI18n } from "@/i18n/provider";
import { feedback } from "@/ui/feedback";
import { Text } from "@/ui/Text";
import { ViewModeToggle } from "./ViewModeToggle";

interface ResultsHeaderProps {
  heading: string;
  /** Null if the number of results is unknown. */
  count: number | null;
  viewMode: ExerciseViewMode;
  onChangeViewMode: (viewMode: ExerciseViewMode) => void;
}

export function ResultsHeader({ heading, count, viewMode, onChangeViewMode }: ResultsHeaderProps) {
  const { t, locale } = useI18n();
  return (
    <View className="flex-row items-center gap-12">
      <View className="min-w-0 flex-1 flex-row items-baseline gap-6">
        <Text numberOfLines={1} accessibilityRole="header" className="shrink font-bold text-17">
          {heading}
        </Text>
        {count === null ? null : (
          <>
            {/* A text of its own: in one with the count, the dot would be on the wrong side in Arabic. */}
            <Text variant="body-sm" tone="secondary">
              ·
            </Text>
            <Text variant="body-sm" tone="secondary">
              {numberFormatFor(locale).format(count)}
            </Text>
          </>
        )}
      </View>
      <ViewModeToggle
        viewMode={viewMode}
        listLabel={t("mobile.exercisePicker.listView")}
        gridLabel={t("mobile.exercisePicker.gridView")}
        onChange={(next) => {
          feedback("select");
          onChangeViewMode(next);
        }}
      />
    </View>
  );
}
