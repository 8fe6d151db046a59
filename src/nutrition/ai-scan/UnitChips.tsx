import { View } from "react-native";
import { AMOUNT_UNITS, type AmountUnit } from "@/domain/nutrition/food-amounts";
import { useI18n } from "@/i18n/provider";
import { Chip } from "@/ui/forms/Chip";

interface UnitChipsProps {
  unit: AmountUnit;
  onSelect: (unit: AmountUnit) => void;
}

export function UnitChips({ unit, onSelect }: UnitChipsProps) {
  const { t } = useI18n();
  return (
    <View className="flex-row flex-wrap gap-x-8 gap-y-12">
      {AMOUNT_UNITS.map((one) => (
        <Chip
          key={one}
          size="small"
          label={t(`coach.nutrition.units.${one}`)}
          selected={one === unit}
          onPress={() => onSelect(one)}
        />
      ))}
    </View>
  );
}
