import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { lockedWhile } from "@/ui/locked-while";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { CoffeeForm } from "./CoffeeForm";
import { DrinkForm } from "./DrinkForm";
import type { LogCountDialogProps } from "./log-count";

const TITLES = {
  water: "app.dialog.logCount.waterTitle",
  coffee: "app.dialog.logCount.coffeeTitle",
} as const;

/** Asks for a drink or for cups of coffee. Saving them is up to `onSave`. */
export function LogCountDialog({ countId, onClose, isEditing = false, ...form }: LogCountDialogProps) {
  const { t } = useI18n();
  return (
    <View {...lockedWhile(form.saving)} className="gap-20">
      <SheetHead
        title={t(isEditing ? "app.dialog.logCount.editDrinkTitle" : TITLES[countId])}
        onClose={onClose}
        disabled={form.saving}
        className="pb-0"
      />
      {countId === "water" ? <DrinkForm isEditing={isEditing} {...form} /> : <CoffeeForm {...form} />}
      {form.saving ? (
        <View className="absolute inset-0 items-center justify-center bg-m-paper/70">
          <CircularProgress size="large" />
        </View>
      ) : null}
    </View>
  );
}
