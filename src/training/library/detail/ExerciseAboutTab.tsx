import { useState } from "react";
import { ScrollView, View } from "react-native";
import { guideStepsOf } from "@/domain/training/exercise-about";
import { equipmentLabel } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { Text } from "@/ui/Text";
import { ActionChip } from "./ActionChip";
import { AlternativeExercises } from "./AlternativeExercises";
import { ExerciseDemo } from "./ExerciseDemo";
import { GuideSteps } from "./GuideSteps";
import { TargetMuscles } from "./TargetMuscles";

interface ExerciseAboutTabProps {
  /** Often incomplete until it is fetched. */
  exercise: Exercise;
  name: string;
  isFavorite: boolean;
  isFavoriteBusy: boolean;
  onToggleFavorite: () => void;
  onOpenAlternative: (exercise: Exercise) => void;
}

/** How the exercise is done, what it trains, and the alternatives to it. */
export function ExerciseAboutTab({
  exercise,
  name,
  isFavorite,
  isFavoriteBusy,
  onToggleFavorite,
  onOpenAlternative,
}: ExerciseAboutTabProps) {
  const { t, locale } = useI18n();
  const [isGuideOpen, setIsGuideOpen] = useState(false);
  const steps = guideStepsOf(exercise, locale);
  const { equipment } = exercise;
  return (
    <View className="gap-16">
      <ExerciseDemo exercise={exercise} name={name} />
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        className="-mx-16"
        contentContainerClassName="gap-8 px-16"
      >
        <ActionChip
          icon={isFavorite ? "ph-heart-fill" : "ph-heart"}
          label={t("mobile.exerciseDetail.favorite")}
          isSelected={isFavorite}
          onPress={isFavoriteBusy ? undefined : onToggleFavorite}
        />
        {steps.length > 0 ? (
          <ActionChip
            icon="ph-lightbulb"
            label={t("mobile.exerciseDetail.howToLog")}
            isSelected={isGuideOpen}
            onPress={() => setIsGuideOpen(!isGuideOpen)}
          />
        ) : null}
      </ScrollView>
      {equipment ? (
        <Text variant="body-sm" tone="secondary">
          {`${t("mobile.exercisePicker.equipmentLabel")}: ${equipmentLabel(t, equipment)}`}
        </Text>
      ) : null}
      {isGuideOpen && steps.length > 0 ? (
        <Card className="gap-12 p-16">
          <Text variant="h6">{t("mobile.exerciseDetail.howToLog")}</Text>
          <GuideSteps steps={steps} />
        </Card>
      ) : null}
      <TargetMuscles exercise={exercise} />
      <AlternativeExercises exercise={exercise} onOpen={onOpenAlternative} />
    </View>
  );
}
