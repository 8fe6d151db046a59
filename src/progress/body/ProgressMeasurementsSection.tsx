import { useState } from "react";
import { View } from "react-native";
import { type MeasurementDay, weightWithout } from "@/domain/health/measurement-days";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import type { ProgressSectionProps } from "../section-props";
import { type HistoryEntry, MeasurementHistoryList, measurementHistory } from "./MeasurementHistoryList";
import { measuredValues } from "./measured-values";
import { ProgressBodyMap } from "./ProgressBodyMap";
import { ProgressMeasurementEditDialog } from "./ProgressMeasurementEditDialog";
import { useDayDeletion } from "./use-day-deletion";

/** The number of days in the card. The sheet shows all of them. */
const IN_CARD = 5;

/** The body with its girths, and what was measured before. */
export function ProgressMeasurementsSection({
  measurements,
  clientId,
  heightCm,
  variant = "client",
}: ProgressSectionProps) {
  const { t, locale } = useI18n();
  const canManage = variant === "client";
  const { opened: edited, open: edit, close: closeEditor } = useDisclosure<MeasurementDay>();
  const [entryToDelete, setEntryToDelete] = useState<HistoryEntry | null>(null);
  const { shown } = useRetainedValue(entryToDelete);
  const [isHistoryOpen, setIsHistoryOpen] = useState(false);
  const deletion = useDayDeletion();
  const entries = measurementHistory(measurements, locale, t);

  const closeHistory = () => setIsHistoryOpen(false);
  const remove = () => {
    setEntryToDelete(null);
    if (entryToDelete)
      deletion.mutate({
        ...entryToDelete.row,
        profileWeight: weightWithout(entryToDelete.row, measurements),
      });
  };
  const list = {
    canManage,
    isBusy: deletion.isPending,
    onEdit: (row: MeasurementDay) => {
      closeHistory();
      edit(row);
    },
    onDelete: (entry: HistoryEntry) => {
      closeHistory();
      setEntryToDelete(entry);
    },
  };

  return (
    <Card className="gap-12 p-16">
      <Text accessibilityRole="header" className={canManage ? "font-bold text-20" : "font-bold text-16"}>
        {t(canManage ? "progress.measurements.title" : "progress.sections.measurements")}
      </Text>
      <ProgressBodyMap
        measurements={measurements}
        heightCm={heightCm}
        clientId={clientId}
        canManage={canManage}
      />
      {entries.length > 0 ? (
        <View>
          <Text accessibilityRole="header" className="pt-4 font-bold text-15">
            {t("progress.measurements.history")}
          </Text>
          <MeasurementHistoryList entries={entries.slice(0, IN_CARD)} {...list} />
          {entries.length > IN_CARD ? (
            <Button size="small" className="self-start px-0" onPress={() => setIsHistoryOpen(true)}>
              {t("progress.measurements.showAll", { count: entries.length })}
            </Button>
          ) : null}
        </View>
      ) : null}
      <Sheet open={isHistoryOpen} onClose={closeHistory} tall>
        <SheetHead title={t("progress.measurements.history")} onClose={closeHistory} />
        <MeasurementHistoryList entries={entries} {...list} />
      </Sheet>
      {canManage ? (
        <>
          <ConfirmDialog
            open={entryToDelete !== null}
            destructive
            title={t("app.progress.deleteMeasurement")}
            body={t("app.progress.deleteMeasurementConfirm", { date: shown?.dateLabel ?? "" })}
            details={shown ? measuredValues(shown.row, locale, t) : ""}
            onCancel={() => setEntryToDelete(null)}
            onConfirm={remove}
          />
          <ProgressMeasurementEditDialog
            entry={edited}
            measurements={measurements}
            clientId={clientId}
            onClose={closeEditor}
          />
        </>
      ) : null}
    </Card>
  );
}
