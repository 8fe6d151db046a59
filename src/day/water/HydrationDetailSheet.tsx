import { useState } from "react";
import { type DrinkEntryRow, drinkEntryRows, mlToLiters } from "@/domain/day/drinks";
import { isImperialUnits, litersToFlOz } from "@/domain/day/units";
import { numberFormatFor } from "@/domain/formatters";
import { roundTo } from "@/domain/numbers";
import { useDisplayUnits } from "@/hooks/display-units";
import { useI18n } from "@/i18n/provider";
import { LogCountDialog } from "@/logging/drinks/LogCountDialog";
import type { LogCountDialogProps } from "@/logging/drinks/log-count";
import { useDrinks } from "@/logging/drinks/use-drinks";
import type { DayKey } from "@/platform/today";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Skeleton } from "@/ui/forms/Skeleton";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { useRetainedValue } from "@/ui/use-retained-value";
import { DrinkRow } from "./DrinkRow";

interface HydrationDetailSheetProps {
  open: boolean;
  onClose: () => void;
  isoDate: DayKey;
  /** The day's notes, which hold its drinks. */
  notes?: string | null;
  /** Null while loading. */
  totalLiters?: number | null;
  /** Opens the dialog for another drink. */
  onAdd?: () => void;
  canEdit?: boolean;
}

/** A drink with the day and total that were shown with it, because midnight may pass before it is changed. */
interface Chosen {
  date: DayKey;
  row: DrinkEntryRow;
  totalLiters: number;
}

/** The list of a day's drinks, to view and correct. */
export function HydrationDetailSheet({
  open,
  onClose,
  isoDate,
  notes,
  totalLiters = 0,
  onAdd,
  canEdit = true,
}: HydrationDetailSheetProps) {
  const { t } = useI18n();
  const isImperial = isImperialUnits(useDisplayUnits());
  const { changeDrink, removeDrink } = useDrinks();
  const [editing, setEditing] = useState<Chosen | null>(null);
  const { shown: edited, opening } = useRetainedValue(editing);
  const [removing, setRemoving] = useState<Chosen | null>(null);

  const rows = drinkEntryRows(notes);
  const shownLiters = totalLiters ?? 0;
  const amountText = (liters: number): string =>
    isImperial
      ? `${roundTo(litersToFlOz(liters))} ${t("app.counts.water.unitImperial")}`
      : `${numberFormatFor("en-US", { decimals: 2 }).format(roundTo(liters, 2))} ${t("app.counts.water.unit")}`;
  const tellFailure = () => void toast.error(t("app.day.hydrationSaveError"));

  const saveEdit: LogCountDialogProps["onSave"] = (_, amount, drinkId, option) => {
    if (!editing) return;
    const liters = mlToLiters(amount);
    if (!(liters > 0)) {
      toast.error(t("app.day.hydrationInvalidAmount"));
      return;
    }
    const { date, row } = editing;
    setEditing(null);
    changeDrink(date, row, { id: drinkId ?? row.id, liters, option }).catch(tellFailure);
  };
  const remove = () => {
    if (!removing) return;
    const { date, row } = removing;
    setRemoving(null);
    removeDrink(date, row).catch(tellFailure);
  };

  return (
    <>
      <Sheet open={open} onClose={onClose} tall>
        <SheetHead title={t("app.day.hydration")} onClose={onClose} />
        {totalLiters === null ? (
          <Skeleton width={96} height={34} className="my-8" />
        ) : (
          <Text className="py-8 font-bold text-28" style={TABULAR_NUMS}>
            {amountText(totalLiters)}
          </Text>
        )}
        {rows.length === 0 && totalLiters !== null ? (
          <Text tone="secondary">{t("app.nutritionScreen.nothingLogged")}</Text>
        ) : null}
        {rows.map((row, index) => (
          <DrinkRow
            key={row.key}
            row={row}
            amount={amountText(row.liters)}
            hasBorder={index < rows.length - 1}
            onEdit={canEdit ? () => setEditing({ date: isoDate, row, totalLiters: shownLiters }) : undefined}
            onRemove={
              canEdit ? () => setRemoving({ date: isoDate, row, totalLiters: shownLiters }) : undefined
            }
          />
        ))}
        {onAdd ? (
          <SheetFooter>
            <Button variant="contained" size="large" fullWidth className="rounded-full" onPress={onAdd}>
              {t("app.day.logHydration")}
            </Button>
          </SheetFooter>
        ) : null}
      </Sheet>
      <Sheet open={editing !== null} onClose={() => setEditing(null)}>
        {edited ? (
          <LogCountDialog
            key={opening}
            countId="water"
            isEditing
            saving={false}
            initialDrinkId={edited.row.id}
            initialDrinkOption={edited.row.option}
            initialAmount={roundTo(edited.row.liters * 1000)}
            todayLiters={Math.max(0, edited.totalLiters - edited.row.liters)}
            onClose={() => setEditing(null)}
            onSave={saveEdit}
          />
        ) : null}
      </Sheet>
      <ConfirmDialog
        open={removing !== null}
        title={t("app.day.hydrationDeleteTitle")}
        cancelLabel={t("cancel")}
        confirmLabel={t("delete")}
        destructive
        onCancel={() => setRemoving(null)}
        onConfirm={remove}
      />
    </>
  );
}
