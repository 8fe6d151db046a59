import { useState } from "react";
import { View } from "react-native";
import { useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { useI18n } from "@/i18n/provider";
import { isSavedOffline } from "@/sync/queued-write-result";
import { Button } from "@/ui/Button";
import { CircularProgress } from "@/ui/CircularProgress";
import { Chip } from "@/ui/forms/Chip";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { COACH_ALERT_FEEL_TAGS, FEEL_TAG_IDS, MAX_NOTE_LENGTH } from "./feel-notes";
import { LogSheetPrimaryButton } from "./LogSheetPrimaryButton";
import { MoodRow } from "./MoodRow";
import { TellCoachPrompt } from "./TellCoachPrompt";
import { useFeelForm } from "./use-feel-form";

export interface FeelSheetBodyProps {
  hasCoach?: boolean;
  onSaved: () => void;
  onTellCoach?: () => void;
}

/** How somebody feels today. */
export function FeelSheetBody({ hasCoach = false, onSaved, onTellCoach }: FeelSheetBodyProps) {
  const { t } = useI18n();
  const form = useFeelForm();
  const { mood, tags, note } = form;
  const [wantsNote, setWantsNote] = useState(false);
  const [asksToTell, setAsksToTell] = useState(false);

  const write = useUpsertDailyLog({
    tellFailure: "app.moodSheet.saveFailed",
    onSuccess: (answer) => {
      if (!mood) return;
      const feeling = t("app.moodSheet.feelingToast", { mood: t(`app.moods.${mood}.label`).toLowerCase() });
      if (isSavedOffline(answer)) toast.success(t("offline.queuedToast"), { description: feeling });
      else toast.success(feeling, { description: t(`app.moods.${mood}.tip`) });
    },
  });
  const isSaving = write.isPending;
  const save = () =>
    write.mutate(form.update(), {
      onSuccess: () => {
        if (hasCoach && tags.some((tag) => COACH_ALERT_FEEL_TAGS.has(tag))) setAsksToTell(true);
        else onSaved();
      },
    });

  if (asksToTell)
    return (
      <TellCoachPrompt
        onClose={onSaved}
        onTell={() => {
          onTellCoach?.();
          onSaved();
        }}
      />
    );
  return (
    <View className="gap-16">
      <Text variant="body-sm" tone="secondary" className="text-center">
        {t(hasCoach ? "app.logSheet.feel.coachSubtitle" : "app.moodSheet.intro")}
      </Text>
      {form.hasFailed ? (
        <LoadFailed text={t("app.logSheet.feel.loadFailed")} onRetry={form.readAgain} className="py-0" />
      ) : null}
      <MoodRow chosen={mood} disabled={isSaving} onChoose={form.chooseMood} />
      <View className="flex-row flex-wrap gap-8">
        {FEEL_TAG_IDS.map((tag) => (
          <Chip
            key={tag}
            label={t(`app.logSheet.feel.tags.${tag}`)}
            selected={tags.includes(tag)}
            onPress={() => {
              if (!isSaving) form.toggleTag(tag);
            }}
          />
        ))}
      </View>
      {form.hasNote || wantsNote ? (
        <TextField
          multiline
          autoFocus={wantsNote}
          minRows={3}
          maxLength={MAX_NOTE_LENGTH}
          value={note}
          onChangeText={form.writeNote}
          disabled={isSaving}
          placeholder={t("app.logSheet.feel.notePlaceholder")}
          accessibilityLabel={t("app.logSheet.feel.notePlaceholder")}
        />
      ) : (
        <Button
          size="small"
          startIcon="ph-plus"
          className="self-start px-4"
          disabled={isSaving}
          onPress={() => setWantsNote(true)}
        >
          {t("app.logSheet.feel.addNote")}
        </Button>
      )}
      <LogSheetPrimaryButton disabled={!mood} pending={isSaving || form.isReading} onPress={save}>
        {t("app.dialog.common.save")}
      </LogSheetPrimaryButton>
      {isSaving ? (
        <View className="absolute inset-0 items-center justify-center bg-surface/60">
          <CircularProgress size="large" />
        </View>
      ) : null}
    </View>
  );
}
