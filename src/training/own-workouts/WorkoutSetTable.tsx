import { View } from "react-native";
import { isUnreadable } from "@/domain/numbers";
import type { TrainingFormSet } from "@/domain/training/training-form";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { IconButton } from "@/ui/IconButton";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface WorkoutSetTableProps {
  sets: readonly TrainingFormSet[];
  onUpdateSet: (setId: string, patch: Partial<TrainingFormSet>) => void;
  onRemoveSet: (setId: string) => void;
}

const NUMBER = "w-44";
const REMOVE = "w-32";

/** The planned sets of an exercise. Weights are kilograms here, whatever else is shown in pounds. */
export function WorkoutSetTable({ sets, onUpdateSet, onRemoveSet }: WorkoutSetTableProps) {
  const { t } = useI18n();
  return (
    <View className="gap-8">
      <View className="flex-row gap-6">
        <ColumnLabel className={NUMBER}>{t("plans.editor.setCol")}</ColumnLabel>
        <ColumnLabel className="flex-1">{t("plans.editor.kgCol")}</ColumnLabel>
        <ColumnLabel className="flex-1">{t("plans.editor.repsCol")}</ColumnLabel>
        <View className={REMOVE} />
      </View>
      {sets.map(({ localId, weightKg, reps }, index) => (
        <View key={localId} className="flex-row items-center gap-6">
          <Text variant="label" tone="secondary" className={cn(NUMBER, "text-center")} style={TABULAR_NUMS}>
            {index + 1}
          </Text>
          <TextField
            numeric
            size="small"
            className="min-w-0 flex-1"
            accessibilityLabel={t("plans.editor.kgCol")}
            value={weightKg}
            error={isUnreadable(weightKg)}
            onChangeText={(text) => onUpdateSet(localId, { weightKg: text })}
            endAdornment={<Unit>{t("plans.editor.kgUnit")}</Unit>}
          />
          <TextField
            numeric
            decimal={false}
            size="small"
            className="min-w-0 flex-1"
            accessibilityLabel={t("plans.editor.repsCol")}
            value={reps}
            onChangeText={(text) => onUpdateSet(localId, { reps: text })}
            endAdornment={<Unit>{t("plans.editor.repsUnit")}</Unit>}
          />
          {sets.length > 1 ? (
            <IconButton
              n="ph-x"
              s={16}
              size={32}
              accessibilityLabel={t("delete")}
              accessibilityValue={spokenValue(`${t("plans.editor.setCol")} ${index + 1}`)}
              onPress={() => onRemoveSet(localId)}
            />
          ) : (
            <View className={REMOVE} />
          )}
        </View>
      ))}
    </View>
  );
}

const Unit = ({ children }: { children: string }) => (
  <Text variant="caption" tone="secondary">
    {children}
  </Text>
);

/** The heading of a column; its owner says how wide it is. */
function ColumnLabel({ className, children }: { className: string; children: string }) {
  const { isRtl } = useI18n();
  return (
    <Text
      tone="secondary"
      numberOfLines={1}
      className={cn("text-center font-medium text-11 uppercase", !isRtl && "tracking-wide6", className)}
    >
      {children}
    </Text>
  );
}
