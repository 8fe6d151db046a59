import { Fragment, useState } from "react";
import { View } from "react-native";
import {
  DEFAULT_DRINK_ID,
  type DrinkId,
  type DrinkOption,
  defaultDrinkOption,
  drinkLabelKey,
  drinkOptionLabelKey,
  hydrationDrink,
} from "@/domain/day/drinks";
import { useI18n } from "@/i18n/provider";
import { useKeyboardHeight } from "@/platform/keyboard/keyboard";
import { SegmentTabs } from "@/ui/forms/SegmentTabs";
import { Icon } from "@/ui/Icon";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { Pressable } from "@/ui/Pressable";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { Text } from "@/ui/Text";
import { DrinkPicker } from "./DrinkPicker";
import type { LogCountDialogProps } from "./log-count";
import { ProteinShakeMacros } from "./ProteinShakeMacros";
import { useAmount } from "./use-amount";
import { useShake } from "./use-shake";
import { useWaterTint } from "./use-water-tint";
import { WaterAmount } from "./WaterAmount";

type DrinkFormProps = Omit<LogCountDialogProps, "countId" | "onClose">;

/** What was drunk, and how much of it. */
export function DrinkForm({
  onSave,
  saving,
  logsFood = true,
  todayLiters = 0,
  initialDrinkId,
  initialDrinkOption,
  initialAmount,
  isEditing = false,
}: DrinkFormProps) {
  const { t } = useI18n();
  const { water } = useWaterTint();
  const [drinkId, setDrinkId] = useState<DrinkId>(initialDrinkId ?? DEFAULT_DRINK_ID);
  const [option, setOption] = useState<DrinkOption | null>(initialDrinkOption ?? defaultDrinkOption(drinkId));
  const amount = useAmount("water", initialAmount);
  const shake = useShake(option);

  const { options, icon } = hydrationDrink(drinkId);
  const isShake = drinkId === "proteinShake";
  const asksForFood = isShake && logsFood && !isEditing;
  useUnsaved(asksForFood && shake.isTyped, saving);
  const isBlocked = saving || (asksForFood && !shake.isComplete);
  const drinkName = t(drinkLabelKey(drinkId));
  const name = isShake && option ? `${drinkName} · ${t(drinkOptionLabelKey(option))}` : drinkName;
  const action = isEditing ? "app.dialog.logCount.updateDrink" : "app.dialog.logCount.addDrink";
  const label = t(action, { drink: name });

  // Pinned above the keyboard, the button would cover the field.
  const Footer = useKeyboardHeight() > 0 ? Fragment : SheetFooter;

  const pick = (id: DrinkId) => {
    setDrinkId(id);
    setOption(defaultDrinkOption(id));
    amount.set(hydrationDrink(id).defaultMl);
    shake.restart(1);
  };

  return (
    <>
      <DrinkPicker drinkId={drinkId} onPick={pick} />
      {options ? (
        <View className="gap-8 self-stretch">
          <Text variant="label" tone="secondary">
            {t(isShake ? "app.dialog.logCount.proteinTypeLabel" : "app.dialog.logCount.drinkOptionLabel")}
          </Text>
          <SegmentTabs
            options={options.map((value) => ({ value, label: t(drinkOptionLabelKey(value)) }))}
            value={option}
            onChange={(next) => {
              setOption(next);
              shake.restart();
            }}
            fontSize={14}
          />
        </View>
      ) : null}
      {asksForFood ? <ProteinShakeMacros shake={shake} /> : null}
      <WaterAmount amount={amount} todayLiters={todayLiters} />
      <Footer>
        <Pressable
          feedback="native"
          disabled={isBlocked}
          accessibilityLabel={label}
          accessibilityState={{ disabled: isBlocked, busy: saving }}
          onPress={() =>
            onSave("water", amount.bounded, drinkId, option, asksForFood ? { name, ...shake.values } : null)
          }
          className="min-h-54 flex-row items-center justify-center gap-8 self-stretch overflow-hidden rounded-full px-20"
          style={{ backgroundColor: water, opacity: isBlocked ? 0.6 : 1 }}
        >
          <Icon n={icon} s={20} className="text-white" />
          <Text tone="inherit" numberOfLines={1} className="shrink font-semibold text-16 text-white">
            {label}
          </Text>
        </Pressable>
      </Footer>
    </>
  );
}
