import { useState } from "react";
import { View } from "react-native";
import { type DrinkId, drinkLabelKey, HYDRATION_DRINK_OPTIONS, hydrationDrink } from "@/domain/day/drinks";
import { useI18n } from "@/i18n/provider";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import { Menu } from "@/ui/menu/Menu";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useWaterTint } from "./use-water-tint";

/** The chosen drink; a tap opens a menu with the others. */
export function DrinkPicker({ drinkId, onPick }: { drinkId: DrinkId; onPick: (id: DrinkId) => void }) {
  const { t } = useI18n();
  const { water, tint } = useWaterTint();
  const [isOpen, setIsOpen] = useState(false);
  const caption = t("app.dialog.logCount.drinkLabel");
  const name = t(drinkLabelKey(drinkId));

  return (
    <>
      <Pressable
        accessibilityLabel={`${caption}: ${name}`}
        onPress={() => {
          haptics.selection();
          setIsOpen(true);
        }}
        className="flex-row items-center gap-12 self-stretch rounded-full py-8 ps-10 pe-16"
        style={{ backgroundColor: tint }}
      >
        <View
          className="h-36 w-36 items-center justify-center rounded-full"
          style={{ backgroundColor: water }}
        >
          <Icon n={hydrationDrink(drinkId).icon} s={20} className="text-white" />
        </View>
        <View className="min-w-0 flex-1">
          <Text variant="caption" tone="secondary">
            {caption}
          </Text>
          <Text numberOfLines={1} className="font-semibold text-16">
            {name}
          </Text>
        </View>
        <Icon n="ph-caret-down" s={18} color={water} />
      </Pressable>
      <Menu
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title={caption}
        selectedValue={drinkId}
        items={HYDRATION_DRINK_OPTIONS.map(({ id, icon }) => ({
          value: id,
          label: t(drinkLabelKey(id)),
          icon,
          onPress: () => {
            haptics.selection();
            onPick(id);
          },
        }))}
      />
    </>
  );
}
