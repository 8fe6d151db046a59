import type { ReactNode } from "react";
import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import {
  EMPTY_EXERCISE_FILTERS,
  type ExerciseFilters,
  filtersWithPlace,
  hasChosenFilters,
  isEquipmentAvailable,
  SOURCE_FAVORITES,
  SOURCE_PERFORMED,
  TRAINING_PLACE_GYM,
  TRAINING_PLACE_HOME,
  toggledValue,
} from "@/domain/training/exercise-filters";
import { EXERCISE_MUSCLE_GROUPS } from "@/domain/training/exercise-taxonomy";
import { useExerciseFilterOptions } from "@/hooks/training/exercise-picking";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { feedback } from "@/ui/feedback";
import { SegmentTabs } from "@/ui/forms/SegmentTabs";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { FilterDisc } from "../FilterDisc";
import { DiscGrid } from "./DiscGrid";
import { SourceChip } from "./SourceChip";

interface ExerciseFilterSheetProps {
  open: boolean;
  filters: ExerciseFilters;
  /** How many exercises match; null if that is unknown. */
  resultCount: number | null;
  isCounting: boolean;
  /** Each tap applies: there is no draft. */
  onChange: (filters: ExerciseFilters) => void;
  onClose: () => void;
}

const SectionTitle = ({ children }: { children: ReactNode }) => (
  <Text variant="h6" accessibilityRole="header">
    {children}
  </Text>
);

const Divider = () => <View className="h-1 bg-m-divider" />;

export function ExerciseFilterSheet({ open, onClose, ...rest }: ExerciseFilterSheetProps) {
  return (
    <Sheet full open={open} onClose={onClose}>
      <FilterForm onClose={onClose} {...rest} />
    </Sheet>
  );
}

function FilterForm({
  filters,
  resultCount,
  isCounting,
  onChange,
  onClose,
}: Omit<ExerciseFilterSheetProps, "open">) {
  const { t, locale } = useI18n();
  const { bodyPartOptions, equipmentOptions } = useExerciseFilterOptions(EXERCISE_MUSCLE_GROUPS);
  const change = (changes: Partial<ExerciseFilters>) => {
    feedback("select");
    onChange({ ...filters, ...changes });
  };
  const showLabel =
    isCounting || resultCount === null
      ? t("mobile.exercisePicker.showResults")
      : t("mobile.exercisePicker.showCount", { count: numberFormatFor(locale).format(resultCount) });

  return (
    <>
      <SheetHead title={t("mobile.exercisePicker.filtersTitle")} onClose={onClose} />
      <View className="gap-20 pb-16">
        <SegmentTabs
          options={[
            { value: TRAINING_PLACE_GYM, label: t("mobile.exercisePicker.placeGym") },
            { value: TRAINING_PLACE_HOME, label: t("mobile.exercisePicker.placeHome") },
          ]}
          value={filters.place}
          accessibilityLabel={t("mobile.exercisePicker.placeLabel")}
          fontSize={14}
          onChange={(place) => onChange(filtersWithPlace(filters, place))}
        />
        <SectionTitle>{t("mobile.exercisePicker.musclesLabel")}</SectionTitle>
        <DiscGrid
          renderDisc={(size) =>
            bodyPartOptions.map(({ value, label, icon }) => (
              <FilterDisc
                key={value}
                {...size}
                isRound
                label={label}
                iconSource={icon}
                isSelected={filters.bodyParts.includes(value)}
                onPress={() => change({ bodyParts: toggledValue(filters.bodyParts, value) })}
              />
            ))
          }
        />
        <Divider />
        <SectionTitle>{t("mobile.exercisePicker.equipmentLabel")}</SectionTitle>
        <DiscGrid
          renderDisc={(size) =>
            equipmentOptions
              .filter(({ value }) => isEquipmentAvailable(filters, value))
              .map(({ value, label, icon, iconName }) => (
                <FilterDisc
                  key={value}
                  {...size}
                  label={label}
                  iconSource={icon}
                  iconName={iconName as IconName}
                  isSelected={filters.equipment.includes(value)}
                  onPress={() => change({ equipment: toggledValue(filters.equipment, value) })}
                />
              ))
          }
        />
        <Divider />
        <View className="flex-row flex-wrap gap-10">
          <SourceChip
            label={t("mobile.exercisePicker.favorites")}
            iconName="ph-heart"
            isSelected={filters.sources.includes(SOURCE_FAVORITES)}
            onPress={() => change({ sources: toggledValue(filters.sources, SOURCE_FAVORITES) })}
          />
          <SourceChip
            label={t("mobile.exercisePicker.performed")}
            iconName="ph-check"
            isSelected={filters.sources.includes(SOURCE_PERFORMED)}
            onPress={() => change({ sources: toggledValue(filters.sources, SOURCE_PERFORMED) })}
          />
        </View>
      </View>
      <SheetFooter>
        <View className="flex-row items-center gap-20">
          <Pressable
            pressScale="none"
            hitSlop={12}
            disabled={!hasChosenFilters(filters)}
            onPress={() => change(EMPTY_EXERCISE_FILTERS)}
          >
            <Text className="font-semibold text-15">{t("mobile.exercisePicker.clearAll")}</Text>
          </Pressable>
          <Button variant="contained" size="large" className="flex-1 rounded-full" onPress={onClose}>
            {showLabel}
          </Button>
        </View>
      </SheetFooter>
    </>
  );
}
