import { useState } from "react";
import { View } from "react-native";
import { exerciseName } from "@/domain/training/exercise-name";
import { equipmentLabel } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import {
  emptySetRow,
  type TrainingFormExercise,
  type TrainingFormSet,
} from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { RowName } from "@/ui/row-name";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { ExerciseDetailSheet } from "../library/ExerciseDetailSheet";
import { CardRestSelect } from "./CardRestSelect";
import { RemovalDialog } from "./RemovalDialog";
import { WorkoutSetTable } from "./WorkoutSetTable";

export interface WorkoutExerciseCardProps {
  row: TrainingFormExercise;
  onChange: (patch: Pick<TrainingFormExercise, "restSeconds">) => void;
  /** Without it the exercise can't be exchanged. */
  onChangeExercise?: () => void;
  onRemove: () => void;
  onAddSet: () => void;
  onUpdateSet: (setId: string, patch: Partial<TrainingFormSet>) => void;
  onRemoveSet: (setId: string) => void;
}

/** An exercise of a workout that is edited, with its sets and the rest between them. */
export function WorkoutExerciseCard({
  row,
  onChange,
  onChangeExercise,
  onRemove,
  onAddSet,
  onUpdateSet,
  onRemoveSet,
}: WorkoutExerciseCardProps) {
  const { t, locale } = useI18n();
  const [isRemoving, setIsRemoving] = useState(false);
  const [viewed, setViewed] = useState<Exercise | null>(null);
  const { exerciseId: id, equipment, thumbnailUrl: gifUrl, weightKg, reps } = row;
  const ownName = exerciseName({ name: row.exerciseName }, locale);
  const name = ownName || t("plans.exerciseFallbackName");
  const sets = row.setRows.length > 0 ? row.setRows : [emptySetRow({ localId: row.localId, weightKg, reps })];

  return (
    <View className="gap-12 rounded-16 border border-border bg-m-paper p-12">
      <View className="flex-row items-center gap-4">
        <Pressable
          pressScale="none"
          hitSlop={{ top: 4, bottom: 4 }}
          accessibilityLabel={t("plans.editor.viewExercise", { name })}
          accessibilityValue={spokenValue(equipment && equipmentLabel(t, equipment))}
          disabled={!id}
          onPress={() => setViewed({ id, name: ownName, equipment, gifUrl })}
          className="min-w-0 flex-1 flex-row items-center gap-10"
        >
          <CardHead row={row} name={ownName} />
        </Pressable>
        <RowName value={name}>
          {onChangeExercise ? (
            <IconButton
              n="ph-arrows-left-right"
              accessibilityLabel={t("plans.changeExercise")}
              onPress={onChangeExercise}
            />
          ) : null}
          <IconButton
            n="ph-trash"
            accessibilityLabel={t("delete")}
            iconClassName="text-m-error"
            onPress={() => setIsRemoving(true)}
          />
        </RowName>
      </View>
      <WorkoutSetTable sets={sets} onUpdateSet={onUpdateSet} onRemoveSet={onRemoveSet} />
      <View className="flex-row items-center gap-8">
        <Pressable
          countsEachTap
          pressScale="none"
          onPress={onAddSet}
          className="min-h-44 flex-1 items-center justify-center rounded-full bg-m-action px-12"
        >
          <Text variant="label" numberOfLines={1} className="font-semibold">
            {t("plans.editor.addSet")}
          </Text>
        </Pressable>
        <CardRestSelect restSeconds={row.restSeconds} onChange={(restSeconds) => onChange({ restSeconds })} />
      </View>
      <RemovalDialog
        open={isRemoving}
        title={t("plans.editor.deleteExerciseTitle")}
        body={t("plans.editor.deleteExerciseConfirm", { name })}
        cancelLabel={t("cancel")}
        confirmLabel={t("delete")}
        onClose={() => setIsRemoving(false)}
        onConfirm={onRemove}
      />
      <ExerciseDetailSheet open={viewed !== null} exercise={viewed} onClose={() => setViewed(null)} />
    </View>
  );
}

const THUMBNAIL = 36;

function CardHead({ row, name }: { row: TrainingFormExercise; name: string }) {
  const { t } = useI18n();
  return (
    <>
      <View
        className="items-center justify-center overflow-hidden rounded-8 bg-m-action"
        style={{ width: THUMBNAIL, height: THUMBNAIL }}
      >
        {row.thumbnailUrl ? (
          <AppImage src={row.thumbnailUrl} width={THUMBNAIL} height={THUMBNAIL} />
        ) : (
          <Icon n="ph-barbell" s={18} className="text-m-muted" />
        )}
      </View>
      <View className="min-w-0 flex-1">
        <View className="flex-row items-center gap-4">
          <Text numberOfLines={2} className="shrink font-semibold text-15">
            {name}
          </Text>
          {row.exerciseId ? <Icon n="ph-info" s={14} className="shrink-0 text-m-muted" /> : null}
        </View>
        {row.equipment ? (
          <Text variant="caption" tone="secondary" numberOfLines={1} className="capitalize">
            {equipmentLabel(t, row.equipment)}
          </Text>
        ) : null}
      </View>
    </>
  );
}
