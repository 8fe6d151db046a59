import { View } from "react-native";
import type { WorkoutExercisePreview } from "@/domain/training/active-plan";
import { bodyPartIcon } from "@/domain/training/exercise-pictures";
import { SessionThumbnail } from "@/ui/SessionThumbnail";
import { Text } from "@/ui/Text";

interface ExercisePreviewListProps {
  items: readonly WorkoutExercisePreview[];
  hiddenExerciseCount: number;
  /** Tells how many are hidden. */
  moreLabel: string;
}

/** The exercises of a day with what is planned of each. */
export const ExercisePreviewList = ({ items, hiddenExerciseCount, moreLabel }: ExercisePreviewListProps) => (
  <View className="gap-10">
    {items.map(({ id, name, meta, thumb, bodyPart }, index) => (
      <View key={id} className="flex-row items-center gap-10">
        <View className="size-20 items-center justify-center rounded-full bg-m-action">
          <Text className="font-semibold text-11">{index + 1}</Text>
        </View>
        <SessionThumbnail photo={thumb} icon={bodyPartIcon(bodyPart)} size={28} />
        <View className="min-w-0 flex-1">
          <Text numberOfLines={1} className="font-medium text-14">
            {name}
          </Text>
          {meta ? (
            <Text tone="secondary" numberOfLines={1} className="text-12">
              {meta}
            </Text>
          ) : null}
        </View>
      </View>
    ))}
    {hiddenExerciseCount > 0 ? (
      <Text tone="secondary" className="text-13">
        {moreLabel}
      </Text>
    ) : null}
  </View>
);
