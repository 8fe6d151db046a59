import { View } from "react-native";
import { muscleNamesOf, trainedMusclesOf } from "@/domain/training/exercise-about";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { MuscleMap } from "@/ui/charts/MuscleMap";
import { RecoveryDot } from "@/ui/charts/RecoveryDot";
import type { TrainedBucket } from "@/ui/charts/recovery";
import { Text } from "@/ui/Text";

const MAP_HEIGHT = 300;

interface MuscleListProps {
  /** The colour that the muscles have on the map. */
  bucket: TrainedBucket;
  title: string;
  names: readonly string[];
}

function MuscleList({ bucket, title, names }: MuscleListProps) {
  return (
    <View className="gap-4">
      <View className="flex-row items-center gap-8">
        <RecoveryDot bucket={bucket} />
        <Text className="font-semibold text-14">{title}</Text>
      </View>
      <View className="gap-4 ps-17">
        {names.map((name, index) => (
          <Text key={index} variant="body-sm" tone="secondary">
            {name}
          </Text>
        ))}
      </View>
    </View>
  );
}

/** What the exercise trains, on the figure and in words; nothing where the figure has no muscle for it. */
export function TargetMuscles({ exercise }: { exercise: Exercise }) {
  const { t, locale } = useI18n();
  const states = trainedMusclesOf(exercise);
  const { primary, secondary } = muscleNamesOf(exercise, t, locale);
  if (Object.keys(states).length === 0) return null;
  return (
    <View className="gap-12">
      <Text variant="h6">{t("mobile.exerciseDetail.targetMuscles")}</Text>
      <View className="flex-row justify-center gap-8">
        <MuscleMap view="front" height={MAP_HEIGHT} muscleStates={states} />
        <MuscleMap view="back" height={MAP_HEIGHT} muscleStates={states} />
      </View>
      {primary ? (
        <MuscleList bucket="fatigued" title={t("mobile.exerciseDetail.primaryMuscles")} names={[primary]} />
      ) : null}
      {secondary.length > 0 ? (
        <MuscleList bucket="moderate" title={t("mobile.exerciseDetail.secondaryMuscles")} names={secondary} />
      ) : null}
    </View>
  );
}
