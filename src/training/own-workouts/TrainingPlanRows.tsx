import { View } from "react-native";
import type { TrainingFormExercise, TrainingFormSet } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Text } from "@/ui/Text";
import { WorkoutExerciseCard } from "./WorkoutExerciseCard";

interface AddActionsProps {
  onAddExercise: () => void;
  /** Without it no workout can be generated. */
  onGenerateAi?: () => void;
  generateAiLabel?: string;
  /** As wide as there is room, side by side. */
  isWide?: boolean;
}

export function AddActions({ onAddExercise, onGenerateAi, generateAiLabel, isWide = true }: AddActionsProps) {
  const { t } = useI18n();
  const share = cn("px-12", isWide && "grow");
  return (
    <View className="flex-row flex-wrap justify-center gap-8">
      <Button variant="contained" startIcon="ph-plus" onPress={onAddExercise} className={share}>
        {t("plans.editor.addExercise")}
      </Button>
      {onGenerateAi ? (
        <Button variant="outlined" startIcon="ph-sparkle" onPress={onGenerateAi} className={share}>
          {generateAiLabel ?? t("app.workout.generateAi")}
        </Button>
      ) : null}
    </View>
  );
}

export interface TrainingPlanRowsProps extends Omit<AddActionsProps, "isWide"> {
  activeRows: readonly TrainingFormExercise[];
  onUpdateRow: (rowId: string, patch: Partial<TrainingFormExercise>) => void;
  onRemoveRow: (rowId: string) => void;
  onChangeExercise?: (rowId: string) => void;
  onAddSet: (rowId: string) => void;
  onUpdateSet: (rowId: string, setId: string, patch: Partial<TrainingFormSet>) => void;
  onRemoveSet: (rowId: string, setId: string) => void;
  /** Centres the content of an empty day in the free height. */
  isRoomy: boolean;
}

/** The exercises of the chosen day. */
export function TrainingPlanRows({ activeRows, isRoomy, onChangeExercise, ...props }: TrainingPlanRowsProps) {
  const { t } = useI18n();
  if (activeRows.length === 0) {
    return (
      <View className={cn("items-center gap-16 py-24", isRoomy && "grow justify-center")}>
        <View className="size-64 items-center justify-center rounded-full bg-m-action">
          <Icon n="ph-song" s={28} className="text-m-muted" />
        </View>
        <Text tone="secondary" className="text-center">
          {t("plans.editor.emptyDayHint")}
        </Text>
        <AddActions {...props} isWide={false} />
      </View>
    );
  }
  return (
    <View className="gap-12">
      {activeRows.map((row) => (
        <WorkoutExerciseCard
          key={row.localId}
          row={row}
          onChange={(patch) => props.onUpdateRow(row.localId, patch)}
          onChangeExercise={() => onChangeExercise?.(row.localId)}
          onRemove={() => props.onRemoveRow(row.localId)}
          onAddSet={() => props.onAddSet(row.localId)}
          onUpdateSet={(setId, patch) => props.onUpdateSet(row.localId, setId, patch)}
          onRemoveSet={(setId) => props.onRemoveSet(row.localId, setId)}
        />
      ))}
    </View>
  );
}
