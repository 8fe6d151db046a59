import { useState } from "react";
import { View } from "react-native";
import { trainedExercisesOf } from "@/domain/training/session-muscles";
import type { WorkoutSummaryStats } from "@/domain/training/session-summary";
import { useUpdateWorkoutLog } from "@/hooks/training/workout-logs";
import { useI18n } from "@/i18n/provider";
import { textKeyFrom } from "@/i18n/translate";
import { isSavedOffline } from "@/sync/queued-write-result";
import { Button } from "@/ui/Button";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { Num } from "@/ui/Num";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetFooter } from "@/ui/sheet/SheetFooter";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { useRetainedValue } from "@/ui/use-retained-value";
import { EffortScale, effortColor } from "./EffortScale";
import type { WorkoutRating } from "./outcome";
import { WorkoutMuscleMap } from "./summary/WorkoutMuscleMap";

export interface WorkoutRpeSheetProps {
  open: boolean;
  /** Goes on without a rating. */
  onClose: () => void;
  logId?: string | null;
  /** The workout's id in the outbox, while it is queued. */
  outboxEntryId?: string | null;
  offline?: boolean;
  stats?: WorkoutSummaryStats | null;
  /** The coach reads the note. */
  hasCoach?: boolean;
  onSaved: (rating: WorkoutRating) => void;
}

const LONGEST_NOTE = 500;

/** Asks how hard a workout was. It starts with the level chosen last. */
export function WorkoutRpeSheet({ open, onClose, ...workout }: WorkoutRpeSheetProps) {
  const { opening } = useRetainedValue(open);
  const [rating, setRating] = useState(5);
  const update = useUpdateWorkoutLog();
  return (
    <Sheet tall open={open} locked={update.isPending} onClose={onClose}>
      <RatingForm key={opening} {...workout} rating={rating} onRate={setRating} update={update} />
    </Sheet>
  );
}

interface RatingFormProps extends Omit<WorkoutRpeSheetProps, "open" | "onClose"> {
  rating: number;
  onRate: (rating: number) => void;
  update: ReturnType<typeof useUpdateWorkoutLog>;
}

function RatingForm({
  rating,
  onRate,
  update: { mutateAsync, isPending },
  logId = null,
  outboxEntryId = null,
  offline = false,
  stats = null,
  hasCoach = false,
  onSaved,
}: RatingFormProps) {
  const { t } = useI18n();
  const [note, setNote] = useState("");
  useUnsaved(note.trim() !== "", isPending);

  const save = async () => {
    const notes = note.trim().slice(0, LONGEST_NOTE);
    let answer: unknown;
    try {
      answer = await mutateAsync({ id: logId, outboxEntryId, body: { rating, ...(notes && { notes }) } });
    } catch {
      toast.error(t("app.workout.rpe.saveError"));
      return;
    }
    // A workout that is queued itself has shown this message already.
    if (logId && isSavedOffline(answer))
      toast.success(t("offline.queuedToast"), { description: t("app.workout.rpe.title") });
    setNote("");
    onSaved({ rating, stats, logId, offline: offline || isSavedOffline(answer) });
  };

  return (
    <>
      <View className="items-center gap-16 pb-12">
        <Text variant="h5" accessibilityRole="header" className="text-center">
          {t("app.workout.rpe.title")}
        </Text>
        <WorkoutMuscleMap exercises={trainedExercisesOf(stats?.exercises)} />
        <Num size="xl" className={effortColor(rating).text}>
          {rating}
        </Num>
        <EffortScale rating={rating} onChange={onRate} label={t("app.workout.rpe.title")} />
        <View className="items-center gap-4">
          <Text variant="h6" className="text-center">
            {t(textKeyFrom(`app.workout.rpe.levels.${rating}.title`))}
          </Text>
          <Text tone="secondary" className="text-center text-15">
            {t(textKeyFrom(`app.workout.rpe.levels.${rating}.body`))}
          </Text>
        </View>
        <TextField
          className="self-stretch"
          label={t(hasCoach ? "app.workout.rpe.noteLabel" : "app.workout.rpe.ownNoteLabel")}
          placeholder={t("app.workout.rpe.notePlaceholder")}
          value={note}
          onChangeText={setNote}
          multiline
          numberOfLines={2}
          maxLength={LONGEST_NOTE}
        />
      </View>
      <SheetFooter>
        <Button
          variant="contained"
          size="large"
          fullWidth
          className="rounded-full"
          disabled={isPending}
          onPress={save}
        >
          {t(isPending ? "app.workout.saving" : "app.workout.rpe.saveEnd")}
        </Button>
      </SheetFooter>
    </>
  );
}
