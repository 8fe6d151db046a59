import { View } from "react-native";
import { numberOrZero, roundTo } from "@/domain/numbers";
import type { Macros } from "@/domain/nutrition/records";
import type { SoloSlotFood } from "@/domain/nutrition/solo-slots";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { useI18n } from "@/i18n/provider";
import type { DayKey } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Num } from "@/ui/Num";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Divider } from "@/ui/staff/Divider";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { LoggedFoodEditSheet } from "./LoggedFoodEditSheet";
import { LoggedFoodRow } from "./LoggedFoodRow";
import { loggedFoodKey } from "./logged-food-key";
import { MacroTotal } from "./MacroTotal";
import { useFoodRemoval } from "./use-food-removal";

interface MealSlotDetailSheetProps {
  open: boolean;
  onClose: () => void;
  isoDate: DayKey;
  slotKey: string;
  label: string;
  foods?: readonly SoloSlotFood[];
  totals?: Macros | null;
  canAdd?: boolean;
  hasCoach: boolean;
}

/** All that was logged into one meal of a day, to be changed there. */
export function MealSlotDetailSheet({
  open,
  onClose,
  isoDate,
  slotKey,
  label,
  foods = [],
  totals,
  canAdd = true,
  hasCoach,
}: MealSlotDetailSheetProps) {
  const { t } = useI18n();
  const { opened: edited, open: edit, close: closeEditor } = useDisclosure<SoloSlotFood>();
  const removal = useFoodRemoval({ isoDate });
  return (
    <>
      <Sheet open={open} onClose={onClose} tall>
        <SheetHead title={t("app.nutritionScreen.detailTitle")} onClose={onClose} />
        <View className="gap-16">
          <View className="flex-row items-baseline justify-between gap-12">
            <Text accessibilityRole="header" variant="h5" numberOfLines={1} className="min-w-0 shrink">
              {label}
            </Text>
            <Num tone="secondary" className="text-15">
              {`${roundTo(numberOrZero(totals?.calories))} ${t("app.nutritionScreen.unitKcal")}`}
            </Num>
          </View>
          <View className="flex-row gap-8">
            {(["protein", "carbs", "fat"] as const).map((macro) => (
              <MacroTotal key={macro} macro={macro} grams={totals?.[macro]} />
            ))}
          </View>
          <Divider />
          {foods.length > 0 ? (
            <View>
              {foods.map((food) => (
                <LoggedFoodRow
                  key={loggedFoodKey(food)}
                  food={food}
                  hasCoach={hasCoach}
                  isRemoving={removal.busyLogId !== null}
                  onOpen={() => edit(food)}
                  onRemove={() => removal.ask(food)}
                />
              ))}
            </View>
          ) : (
            <Text tone="secondary">{t("app.nutritionScreen.nothingLogged")}</Text>
          )}
          {canAdd ? (
            <Button
              variant="contained"
              fullWidth
              className="rounded-full"
              startIcon="ph-plus"
              onPress={() => openLogSheet({ k: "log.search", slot: slotKey })}
            >
              {t("app.nutrition.addFood")}
            </Button>
          ) : null}
        </View>
      </Sheet>
      <LoggedFoodEditSheet food={edited} isoDate={isoDate} onClose={closeEditor} />
      {removal.dialog}
    </>
  );
}
