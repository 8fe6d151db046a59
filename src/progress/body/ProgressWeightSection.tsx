import { View } from "react-native";
import { parseWallTime } from "@/domain/dates";
import { type MeasurementDay, weightWithout } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import type { ProgressSectionProps } from "../section-props";
import { measuredValues } from "./measured-values";
import { ProgressMeasurementEditDialog } from "./ProgressMeasurementEditDialog";
import { useDayDeletion } from "./use-day-deletion";
import { WeightTiles } from "./WeightTiles";
import { WeightTrendCard } from "./WeightTrendCard";
import { WeightValuesCard } from "./WeightValuesCard";
import { weightTrend } from "./weight-trend";

function NoWeightYet({ onLogWeight }: { onLogWeight?: () => void }) {
  const { t } = useI18n();
  return (
    <Card className="flex-row flex-wrap items-center justify-end gap-12 p-16">
      <View className="min-w-180 flex-1 flex-row items-center gap-12">
        <Icon n="ph-scales" s={24} className="text-m-muted" />
        <Text tone="secondary" className="flex-1 text-14">
          {t("progress.empty.weightTitle")}
        </Text>
      </View>
      {onLogWeight ? (
        <Button variant="contained" size="small" startIcon="ph-plus" onPress={onLogWeight}>
          {t("app.progress.logWeight")}
        </Button>
      ) : null}
    </Card>
  );
}

/** The weight over the chosen range, and every value that it is made of. */
export function ProgressWeightSection({ variant = "client", ...props }: ProgressSectionProps) {
  const { t, locale } = useI18n();
  const { measurements, clientId, heightCm, onLogWeight } = props;
  const isCoach = variant !== "client";
  const { opened: edited, open: edit, close: closeEditor } = useDisclosure<MeasurementDay>();
  const {
    opened: dayToDelete,
    open: askToDelete,
    close: closeQuestion,
  } = useDisclosure<{ day: MeasurementDay; date: string }>();
  const { shown } = useRetainedValue(dayToDelete);
  const deletion = useDayDeletion();
  const weighed = measurements.filter(
    ({ date, weight }) => parseWallTime(date) !== null && enteredNumber(weight) !== null,
  );
  if (weighed.length === 0) return <NoWeightYet onLogWeight={isCoach ? undefined : onLogWeight} />;

  const trend = weightTrend(props);
  return (
    <View className="gap-16">
      <WeightTrendCard {...props} trend={trend} isCoach={isCoach} />
      <WeightTiles measurements={measurements} weight={trend.current} heightCm={heightCm} isCoach={isCoach} />
      <WeightValuesCard
        days={weighed}
        canManage={!isCoach}
        isBusy={deletion.isPending}
        onEdit={edit}
        onDelete={(day, date) => askToDelete({ day, date })}
      />
      {isCoach ? null : (
        <>
          <ConfirmDialog
            open={dayToDelete !== null}
            icon="ph-trash"
            destructive
            title={t("app.progress.deleteMeasurement")}
            body={t("app.progress.deleteMeasurementConfirm", { date: shown?.date ?? "" })}
            details={shown ? measuredValues(shown.day, locale, t) : ""}
            cancelLabel={t("cancel")}
            confirmLabel={t("delete")}
            busy={deletion.isPending}
            onCancel={closeQuestion}
            onConfirm={() => {
              if (!dayToDelete) return;
              const profileWeight = weightWithout(dayToDelete.day, measurements);
              deletion.mutate({ ...dayToDelete.day, profileWeight }, { onSettled: closeQuestion });
            }}
          />
          <ProgressMeasurementEditDialog
            entry={edited}
            measurements={measurements}
            clientId={clientId}
            onClose={closeEditor}
          />
        </>
      )}
    </View>
  );
}
