import { useState } from "react";
import { View } from "react-native";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { useCurrentUser } from "@/hooks/me";
import { useDataOutcomes, useRunningDataJob, useStorageMove } from "@/hooks/storage/data-jobs";
import { useResumeStorageMove, useSwitchStorageMode } from "@/hooks/storage/storage-switch";
import { useI18n } from "@/i18n/provider";
import { Alert } from "@/ui/Alert";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Checkbox } from "@/ui/Checkbox";
import { Text } from "@/ui/Text";

export interface CoachStorageConsentDialogProps {
  open: boolean;
  /** The client can't go on without the move, so nothing declines it. */
  required?: boolean;
  onCancel?: () => void;
  /** Called when the data are on the server, even if the move was completed from elsewhere. */
  onMigrated: () => unknown;
}

const PARTS = ["dailyLog", "workoutLog", "measurement", "photos"] as const;
type Part = (typeof PARTS)[number];
type Choice = Readonly<Record<Part, boolean>>;

const EVERYTHING: Choice = { dailyLog: true, workoutLog: true, measurement: true, photos: true };

/** Photos depend on measurements: deselecting these deselects the photos, which aren't selected again by themselves. */
const withPart = (choice: Choice, part: Part, isIn: boolean): Choice => ({
  ...choice,
  [part]: isIn,
  ...(part === "measurement" && !isIn && { photos: false }),
});

/** Asks which of the data on this phone move to the server, where a coach reads them. */
export function CoachStorageConsentDialog({
  open,
  required = false,
  onCancel,
  onMigrated,
}: CoachStorageConsentDialogProps) {
  const { t } = useI18n();
  const [chosen, setChosen] = useState(EVERYTHING);
  const [failure, setFailure] = useState<string | null>(null);
  const [isEnding, setIsEnding] = useState(false);
  const begun = useStorageMove();
  const me = useCurrentUser();
  // There is no coach: the client has moved the data on another phone, and this one still has its records.
  const isAlone = required && !me?.mustMoveToServer && !me?.hasCoach;
  const isBusy = useRunningDataJob() !== null || isEnding;
  const { mutate: move } = useSwitchStorageMode();
  const { mutate: resumeMove } = useResumeStorageMove();

  useDataOutcomes(open, async ({ job, severity, text }) => {
    if (job !== "move" || severity === "warning") return;
    if (severity === "error") return setFailure(text);
    if (isLocalStorageMode()) return;
    setIsEnding(true);
    try {
      await onMigrated();
    } finally {
      setIsEnding(false);
    }
  });

  if (!open) return null;
  const choice = begun ? { ...EVERYTHING, ...begun.scope } : chosen;
  const count = PARTS.filter((part) => choice[part]).length;
  const accept = () => {
    setFailure(null);
    if (begun) return resumeMove();
    // Health days aren't a choice of their own: they move along with the daily logs.
    move({ mode: "server", scope: { ...chosen, health: chosen.dailyLog } });
  };

  const form = required
    ? "app.more.dataStorage.coachConsent.required"
    : ("app.more.dataStorage.coachConsent" as const);
  const amount = count === PARTS.length ? "acceptAll" : count === 0 ? "acceptNone" : "acceptSome";
  // Without a coach, the server already has the client's data, and nothing starts anew there.
  const acceptText =
    isAlone && count === 0
      ? "app.more.dataStorage.coachConsent.required.moveNone"
      : (`${form}.${amount}` as const);
  const acceptLabel = begun ? t("offline.retry") : t(acceptText, { count });

  return (
    <Card role="alert" className="gap-16 p-20">
      <View className="gap-8">
        <Text accessibilityRole="header" className="font-bold text-20">
          {t(`${form}.title`)}
        </Text>
        <Text tone="secondary" className="text-15">
          {t(isAlone ? "app.more.dataStorage.coachConsent.required.movedElsewhere" : `${form}.body`)}
        </Text>
      </View>
      <View className="gap-12">
        <Text variant="label" tone="secondary">
          {t("app.more.dataStorage.coachConsent.scopeLabel")}
        </Text>
        {PARTS.map((part) => (
          <Checkbox
            key={part}
            label={t(`app.more.dataStorage.coachConsent.${part}`)}
            checked={choice[part]}
            disabled={isBusy || begun !== null || (part === "photos" && !choice.measurement)}
            onChange={(isIn) => setChosen(withPart(chosen, part, isIn))}
          />
        ))}
        {choice.measurement ? null : (
          <Text variant="body-sm" tone="secondary">
            {t("app.more.dataStorage.coachConsent.photosNeedMeasurements")}
          </Text>
        )}
        {count > 0 || isAlone ? null : (
          <Text variant="body-sm" tone="secondary">
            {t("app.more.dataStorage.coachConsent.noneHint")}
          </Text>
        )}
        {count < PARTS.length ? (
          <Text variant="body-sm" tone="secondary">
            {t("app.more.dataStorage.coachConsent.leftOutHint")}
          </Text>
        ) : null}
      </View>
      {begun && !isBusy ? <Alert severity="warning">{t("app.more.dataStorage.unfinished")}</Alert> : null}
      {failure ? <Alert severity="error">{failure}</Alert> : null}
      <View className="flex-row flex-wrap justify-end gap-8">
        {required ? null : (
          <Button color="inherit" disabled={isBusy} onPress={onCancel}>
            {t("app.more.dataStorage.coachConsent.decline")}
          </Button>
        )}
        <Button variant="contained" disabled={isBusy} onPress={accept}>
          {isBusy ? t("app.auth.saving") : acceptLabel}
        </Button>
      </View>
    </Card>
  );
}
