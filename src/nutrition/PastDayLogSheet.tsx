import { useState } from "react";
import { View } from "react-native";
import { dateFormatFor } from "@/domain/formatters";
import { formatNutritionNumber, sumMealLogsMacros } from "@/domain/nutrition/macros";
import { planMealSlotLabel } from "@/domain/nutrition/plan-meals";
import { groupLogsIntoSoloSlots, type SoloSlot } from "@/domain/nutrition/solo-slots";
import { useI18n } from "@/i18n/provider";
import { Num, type NumProps } from "@/ui/Num";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useSpokenFigures } from "@/ui/spoken-figures";
import { Text } from "@/ui/Text";
import type { NutritionWeekDay } from "./use-nutrition-overview";

const LONG_DATE = { weekday: "long", day: "numeric", month: "long" } as const;

function Energy({ text, ...look }: Pick<NumProps, "tone" | "className"> & { text: string }) {
  const say = useSpokenFigures();
  return (
    <Num {...look} accessibilityLabel={say(text)}>
      {text}
    </Num>
  );
}

function SlotGroup({ slot: { slotKey, foods, totals } }: { slot: SoloSlot }) {
  const { t } = useI18n();
  const unit = t("app.nutritionScreen.unitKcal");
  return (
    <View className="gap-6">
      <View className="flex-row items-baseline justify-between gap-12">
        <Text variant="h6" accessibilityRole="header" numberOfLines={1} className="min-w-0 shrink">
          {planMealSlotLabel(slotKey, t)}
        </Text>
        <Energy
          className="font-semibold text-13"
          text={`${formatNutritionNumber(totals.calories)} ${unit}`}
        />
      </View>
      {foods.map(({ id, name, macros }) => (
        <View key={id} className="flex-row items-baseline justify-between gap-12">
          <Text tone="secondary" numberOfLines={1} className="min-w-0 flex-1 text-14">
            {name}
          </Text>
          <Energy tone="secondary" className="text-13" text={formatNutritionNumber(macros.calories)} />
        </View>
      ))}
    </View>
  );
}

/** What was eaten on a past day. Open while `day` is set. */
export function PastDayLogSheet({ day, onClose }: { day: NutritionWeekDay | null; onClose: () => void }) {
  const { t, locale } = useI18n();
  // The sheet keeps its content while it closes.
  const [last, setLast] = useState(day);
  if (day && day !== last) setLast(day);
  const shown = day ?? last;
  const slots = groupLogsIntoSoloSlots(shown?.mealLogs, locale, t, { withUnsent: true }).filter(
    ({ foods }) => foods.length > 0,
  );
  const eaten = formatNutritionNumber(sumMealLogsMacros(shown?.mealLogs).calories);
  const target = formatNutritionNumber(shown?.targetCalories);
  return (
    <Sheet open={day !== null} onClose={onClose} tall>
      <SheetHead title={shown ? dateFormatFor(locale, LONG_DATE).format(shown.date) : ""} onClose={onClose} />
      <View className="gap-20">
        <Energy
          className="text-left text-18"
          text={`${eaten} / ${target} ${t("app.nutritionScreen.unitKcal")}`}
        />
        {slots.length > 0 ? (
          slots.map((slot) => <SlotGroup key={slot.slotKey} slot={slot} />)
        ) : (
          <Text tone="secondary">{t("app.nutritionScreen.nothingLogged")}</Text>
        )}
      </View>
    </Sheet>
  );
}
