import { ScrollView, View } from "react-native";
import { asArray } from "@/domain/replies";
import { exerciseName } from "@/domain/training/exercise-name";
import { bodyPartLabel } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import { useExercises } from "@/hooks/training/exercises";
import { useI18n } from "@/i18n/provider";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { ExerciseImage } from "../ExerciseImage";

const CARD_WIDTH = 168;
const SHOWN = 12;
const FRESH_FOR_MS = 60 * 60 * 1000;

interface AlternativeProps {
  exercise: Exercise;
  onOpen: (exercise: Exercise) => void;
}

function AlternativeCard({ exercise, onOpen }: AlternativeProps) {
  const { t, locale } = useI18n();
  const { bodyPart } = exercise;
  const name = exerciseName(exercise, locale);
  const part = bodyPart ? bodyPartLabel(t, bodyPart) : "";
  return (
    <Pressable
      accessibilityLabel={name}
      accessibilityValue={spokenValue(part)}
      onPress={() => onOpen(exercise)}
      className="overflow-hidden rounded-card border border-border bg-surface"
      style={{ width: CARD_WIDTH }}
    >
      <ExerciseImage exercise={exercise} size={CARD_WIDTH} rounded={false} />
      <View className="px-12 py-10">
        <Text numberOfLines={2} className="font-semibold text-14">
          {name}
        </Text>
        <Text variant="caption" tone="secondary" numberOfLines={1}>
          {part}
        </Text>
      </View>
    </Pressable>
  );
}

/** Other exercises for the same body part. */
export function AlternativeExercises({ exercise: { id, bodyPart }, onOpen }: AlternativeProps) {
  const { t } = useI18n();
  // One more than is shown, as the exercise itself may be among them.
  const found = useExercises(
    { bodyPart: [bodyPart ?? ""], limit: SHOWN + 1, fields: "summary" },
    { enabled: Boolean(bodyPart), staleTime: FRESH_FOR_MS },
  );
  const others = asArray(found.data)
    .filter((other) => other.id !== id)
    .slice(0, SHOWN);
  if (others.length === 0) return null;
  return (
    <View className="gap-12">
      <Text variant="h6">{t("mobile.exerciseDetail.alternatives")}</Text>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        className="-mx-16"
        contentContainerClassName="gap-12 px-16"
      >
        {others.map((other) => (
          <AlternativeCard key={other.id} exercise={other} onOpen={onOpen} />
        ))}
      </ScrollView>
    </View>
  );
}
