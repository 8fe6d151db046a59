import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { roundAmountForUnit, unitLabel } from "@/domain/nutrition/food-amounts";
import type { SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { Text } from "@/ui/Text";

/** Whole grams say enough, but half a bar is neither none nor one. */
const roundLogged = (quantity: number, unit: string): number =>
  ["", "g", "ml"].includes(unit) ? roundTo(quantity) : roundAmountForUnit(quantity, unit);

interface LoggedFoodRowProps {
  food: SoloSlotFood;
  hasCoach: boolean;
  isRemoving: boolean;
  onOpen: () => void;
  onRemove: () => void;
}

/** A logged food with its amount; a tap opens it. */
export function LoggedFoodRow({ food, hasCoach, isRemoving, onOpen, onRemove }: LoggedFoodRowProps) {
  const { t } = useI18n();
  const { name, quantity, unit, waitingForCoach, macros } = food;
  return (
    <View className="flex-row items-center gap-8">
      <Pressable onPress={onOpen} className="min-h-48 min-w-0 flex-1 flex-row items-center gap-10 py-6">
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-semibold text-15">
            {name}
          </Text>
          {quantity > 0 ? (
            <Num tone="secondary" className="text-12">
              {`${roundLogged(quantity, unit)}${unitLabel(unit, t)}`}
            </Num>
          ) : null}
          {hasCoach && waitingForCoach ? (
            <Text tone="inherit" className="text-12 text-warning-letters">
              {t("app.day.waitingForCoach")}
            </Text>
          ) : null}
        </View>
        <Num tone="secondary" className="text-13">
          {`${roundTo(macros.calories)} ${t("app.nutritionScreen.unitKcal")}`}
        </Num>
        <Icon glyph="ChevronRightOutlined" s={16} mirrorInRtl className="text-m-muted" />
      </Pressable>
      <RowName value={name}>
        <IconButton
          n="ph-trash"
          s={18}
          size={36}
          iconClassName="text-m-error"
          accessibilityLabel={t("delete")}
          disabled={isRemoving}
          onPress={onRemove}
        />
      </RowName>
    </View>
  );
}
