import { ScrollView, View } from "react-native";
import {
  type ExerciseFilters,
  isAtHome,
  SOURCE_PERFORMED,
  TRAINING_PLACE_GYM,
  toggledValue,
} from "@/domain/training/exercise-filters";
import { equipmentIcon, equipmentIconName } from "@/domain/training/exercise-pictures";
import { equipmentLabel } from "@/domain/training/exercise-taxonomy";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";

interface ActiveFilterChipProps {
  label: string;
  iconSource?: string | null;
  iconName?: IconName;
  onRemove: () => void;
}

function ActiveFilterChip({ label, iconSource, iconName = "ph-barbell", onRemove }: ActiveFilterChipProps) {
  const { t } = useI18n();
  return (
    <Pressable
      pressScale="none"
      hitSlop={6}
      accessibilityLabel={t("mobile.exercisePicker.removeFilter", { name: label })}
      onPress={onRemove}
      className="min-h-32 flex-row items-center gap-6 rounded-full border border-m-primary bg-m-primary-light ps-2 pe-10"
    >
      <View className="size-26 items-center justify-center rounded-full bg-white">
        {iconSource ? (
          <AppImage src={iconSource} width={20} contentFit="contain" transition={0} />
        ) : (
          <Icon n={iconName} s={16} className="text-black" />
        )}
      </View>
      <Text numberOfLines={1} className="font-medium text-13">
        {label}
      </Text>
      <Icon n="ph-x" s={12} className="text-m-muted" />
    </Pressable>
  );
}

interface ActiveFiltersProps {
  filters: ExerciseFilters;
  onChange: (filters: ExerciseFilters) => void;
}

/** The active filters that the strip of muscles doesn't show. A tap removes one. */
export function ActiveFilters({ filters, onChange }: ActiveFiltersProps) {
  const { t } = useI18n();
  const { equipment, sources } = filters;
  const isPerformed = sources.includes(SOURCE_PERFORMED);
  if (!isAtHome(filters) && !isPerformed && equipment.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      // A scroll view clips touches, too: the padding makes room for the chips' `hitSlop`.
      className="-mx-16 -my-6"
      style={{ flexGrow: 0 }}
      contentContainerClassName="gap-8 px-16 py-6"
    >
      {isAtHome(filters) ? (
        <ActiveFilterChip
          label={t("mobile.exercisePicker.placeHome")}
          iconName="ph-house"
          onRemove={() => onChange({ ...filters, place: TRAINING_PLACE_GYM })}
        />
      ) : null}
      {isPerformed ? (
        <ActiveFilterChip
          label={t("mobile.exercisePicker.performed")}
          iconName="ph-check"
          onRemove={() => onChange({ ...filters, sources: toggledValue(sources, SOURCE_PERFORMED) })}
        />
      ) : null}
      {equipment.map((value) => (
        <ActiveFilterChip
          key={value}
          label={equipmentLabel(t, value)}
          iconSource={equipmentIcon(value)}
          iconName={equipmentIconName(value) as IconName}
          onRemove={() => onChange({ ...filters, equipment: toggledValue(equipment, value) })}
        />
      ))}
    </ScrollView>
  );
}
