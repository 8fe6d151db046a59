import { View } from "react-native";
import type { TrainingFormExercise } from "@/domain/training/training-form";
import type { SessionRoutine } from "@/frame/session-routine";
import { useI18n } from "@/i18n/provider";
import { tField } from "@/i18n/translate";
import { Button } from "@/ui/Button";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";

interface WorkoutSessionStandInProps {
  open: boolean;
  onClose: () => void;
  routine: SessionRoutine | null;
  onFinish: () => void;
}

const setsOf = ({ setRows, restSeconds }: TrainingFormExercise) =>
  `${setRows.map(({ weightKg, reps }) => `${weightKg || "–"} × ${reps || "–"}`).join(", ")} · ${restSeconds} s`;

/** Holds the place of the live workout, and shows what it was handed. */
export function WorkoutSessionStandIn({ open, onClose, routine, onFinish }: WorkoutSessionStandInProps) {
  const { t, locale } = useI18n();
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={tField(routine?.name, locale) || t("app.shell.titles.train")} onClose={onClose} />
      <View className="gap-12 pb-16">
        {routine?.exercises.map((row) => (
          <View key={row.localId}>
            <Text className="font-semibold">{row.exerciseName}</Text>
            <Text variant="body-sm" tone="secondary">
              {setsOf(row)}
            </Text>
          </View>
        ))}
      </View>
      <Button variant="contained" fullWidth onPress={onFinish}>
        {t("app.workoutSession.finish")}
      </Button>
    </Sheet>
  );
}
