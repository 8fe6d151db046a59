import { Fragment, useState } from "react";
import { View } from "react-native";
import { roundTo } from "@/domain/numbers";
import { orderMealSlots, resolveMealSlotPrefs } from "@/domain/nutrition/meal-slot-prefs";
import type { MealLog } from "@/domain/nutrition/records";
import { groupLogsIntoSoloSlots, type SoloSlotFood, type SoloSlotKey } from "@/domain/nutrition/solo-slots";
import { unwrap } from "@/domain/replies";
import { LazySheet, lazyPart } from "@/frame/lazy";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { useCanLogExtraFood } from "@/hooks/logging-permissions";
import { useMealSlotPrefs } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Card } from "@/ui/Card";
import { SegmentTabs } from "@/ui/forms/SegmentTabs";
import { Num } from "@/ui/Num";
import { Pressable } from "@/ui/Pressable";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";
import { useMealSlots } from "../food-log/use-meal-slots";
import { AddToSlotButton } from "./AddToSlotButton";
import { loggedFoodKey } from "./logged-food-key";
import { useShownSlot } from "./use-shown-slot";

const detailSheet = lazyPart(async () => (await import("./MealSlotDetailSheet")).MealSlotDetailSheet);

interface FoodLineProps {
  food: SoloSlotFood;
  hasCoach: boolean;
}

function FoodLine({ food: { name, waitingForCoach, macros }, hasCoach }: FoodLineProps) {
  const { t } = useI18n();
  return (
    <View className="min-h-40 flex-row items-center gap-10 py-6">
      <View className="min-w-0 flex-1">
        <Text numberOfLines={1} className="text-15">
          {name}
        </Text>
        {hasCoach && waitingForCoach ? (
          <Text tone="inherit" className="text-12 text-warning-letters">
            {t("app.day.waitingForCoach")}
          </Text>
        ) : null}
      </View>
      <Num tone="secondary" className="text-13">
        {`${roundTo(macros.calories)} ${t("app.nutritionScreen.unitKcal")}`}
      </Num>
    </View>
  );
}

interface DayNutritionCardProps {
  isoDate: DayKey;
  mealLogs?: readonly MealLog[];
  /** There is a plan, but its meals aren't shown on this card. */
  hasPlan?: boolean;
  isToday?: boolean;
  /** Without a card of its own. */
  isEmbedded?: boolean;
}

/** What was eaten on a day without a plan to follow, one meal at a time. */
export function DayNutritionCard({
  isoDate,
  mealLogs = [],
  hasPlan = false,
  isToday = true,
  isEmbedded = false,
}: DayNutritionCardProps) {
  const { t, locale } = useI18n();
  const prefs = resolveMealSlotPrefs(unwrap(useMealSlotPrefs().data));
  const { isRefused, hasCoach } = useCanLogExtraFood();
  // The same name as in the log sheet that opens from here: a fasting day's "Iftar" is "Dinner" if a plan doesn't name
  // it otherwise.
  const { labelFor } = useMealSlots({ enabled: hasPlan });
  const canAdd = isToday && !isRefused;
  // The sheet keeps its meal while it is open, even if the card changes to another one.
  const [sheet, setSheet] = useState<{ slotKey: SoloSlotKey | null; isOpen: boolean }>({
    slotKey: null,
    isOpen: false,
  });

  const all = groupLogsIntoSoloSlots(mealLogs, locale, t, { withUnsent: true });
  const slots = orderMealSlots(all, prefs);
  const openSlot = sheet.isOpen ? sheet.slotKey : null;
  const { shown, pick, stay } = useShownSlot(slots, { isoDate, mealLogs, openSlot });
  if (!shown) return null;
  // From `all`, because an emptied meal may no longer be among the tabs.
  const inSheet = all.find(({ slotKey }) => slotKey === sheet.slotKey) ?? shown;
  const closeSheet = () => {
    if (inSheet.foods.length === 0) pick(inSheet.slotKey);
    setSheet({ ...sheet, isOpen: false });
  };
  const labelOf = ({ slotKey }: typeof shown) => labelFor(slotKey);
  const label = labelOf(shown);

  const content = (
    <>
      <Text variant="h6" accessibilityRole="header">
        {t("app.day.nutritionTitle")}
      </Text>
      <SegmentTabs
        options={slots.map((slot) => ({ value: slot.slotKey, label: labelOf(slot) }))}
        value={shown.slotKey}
        onChange={pick}
        accessibilityLabel={t("app.day.nutritionTitle")}
      />
      {shown.foods.length > 0 ? (
        <Pressable
          pressScale="none"
          hitSlop={{ top: 2, bottom: 2 }}
          onPress={() => {
            stay();
            setSheet({ slotKey: shown.slotKey, isOpen: true });
          }}
          className="-outline-offset-2"
        >
          {shown.foods.map((food, index) => (
            <Fragment key={loggedFoodKey(food)}>
              {index > 0 ? <Divider /> : null}
              <FoodLine food={food} hasCoach={hasCoach} />
            </Fragment>
          ))}
        </Pressable>
      ) : (
        <Text tone="secondary" className="text-13">
          {hasPlan || !canAdd
            ? t("app.nutritionScreen.nothingLogged")
            : t("app.day.noNutritionPlanForSlot", { slot: label })}
        </Text>
      )}
      {canAdd ? (
        <AddToSlotButton
          label={t("app.day.addToSlot", { slot: label })}
          onPress={() => {
            stay();
            openLogSheet({ k: "log.search", slot: shown.slotKey });
          }}
        />
      ) : null}
      <LazySheet
        part={detailSheet}
        isOpen={sheet.isOpen}
        props={{
          open: sheet.isOpen,
          onClose: closeSheet,
          isoDate,
          slotKey: inSheet.slotKey,
          label: labelOf(inSheet),
          foods: inSheet.foods,
          totals: inSheet.totals,
          canAdd,
          hasCoach,
        }}
      />
    </>
  );
  return isEmbedded ? (
    <View className="gap-12">{content}</View>
  ) : (
    <Card className="gap-12 p-16">{content}</Card>
  );
}
