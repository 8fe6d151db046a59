import { View } from "react-native";
import { bodyPartIcon, equipmentIcon, equipmentIconName } from "@/domain/training/exercise-pictures";
import {
  BODYWEIGHT_EQUIPMENT,
  bodyPartLabel,
  EXERCISE_BODY_PARTS,
  equipmentLabel,
} from "@/domain/training/exercise-taxonomy";
import { HOME_WORKOUT_EQUIPMENT, type WorkoutWishes } from "@/domain/training/generated-workout";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { ChoiceTile } from "./ChoiceTile";

interface WishStepProps {
  wishes: WorkoutWishes;
  busy: boolean;
  onChange: (wishes: Partial<WorkoutWishes>) => void;
}

const toggled = (values: readonly string[], value: string) =>
  values.includes(value) ? values.filter((other) => other !== value) : [...values, value];

/** Chooses the muscles to train. */
export function MusclesStep({ wishes, busy, onChange, onClear }: WishStepProps & { onClear: () => void }) {
  const { t } = useI18n();
  const { bodyParts, atHome } = wishes;
  return (
    <View className="gap-12">
      <View className="min-h-36 flex-row items-center justify-between gap-8">
        <Text className="shrink font-semibold text-16">{t("app.workout.targetMuscles")}</Text>
        {bodyParts.length > 0 || atHome ? (
          <Button size="small" variant="text" startIcon="ph-x" disabled={busy} onPress={onClear}>
            {t("common.clear")}
          </Button>
        ) : null}
      </View>
      <View className="flex-row flex-wrap">
        {EXERCISE_BODY_PARTS.map((part) => (
          <ChoiceTile
            key={part}
            label={bodyPartLabel(t, part)}
            picture={bodyPartIcon(part)}
            pictureSize={28}
            isActive={bodyParts.includes(part)}
            disabled={busy}
            onPress={() => onChange({ bodyParts: toggled(bodyParts, part) })}
          />
        ))}
      </View>
      <Text variant="caption" tone="secondary">
        {t("app.workout.musclesStepHint")}
      </Text>
    </View>
  );
}

/** Chooses the place and the equipment. */
export function EquipmentStep({ wishes: { atHome, equipment }, busy, onChange }: WishStepProps) {
  const { t } = useI18n();
  const tileOf = (value: string) => ({
    label: equipmentLabel(t, value),
    picture: equipmentIcon(value),
    icon: equipmentIconName(value) as IconName,
  });
  return (
    <View className="gap-12">
      <Pressable
        pressScale="none"
        accessibilityLabel={t("app.workout.atHome")}
        accessibilityValue={spokenValue(t("app.workout.atHomeHint"))}
        aria-selected={atHome}
        disabled={busy}
        onPress={() => onChange({ atHome: !atHome, equipment: [] })}
        className={cn(
          "flex-row items-center gap-12 rounded-12 border p-12",
          atHome ? "border-brand bg-brand-tint" : "border-border",
        )}
      >
        <Icon n="ph-house" s={22} className="text-m-muted" />
        <View className="min-w-0 flex-1">
          <Text className="font-semibold text-15">{t("app.workout.atHome")}</Text>
          <Text variant="caption" tone="secondary">
            {t("app.workout.atHomeHint")}
          </Text>
        </View>
        <Icon
          n={atHome ? "ph-check-circle" : "ph-circle"}
          s={22}
          className={atHome ? "text-brand-text" : "text-m-muted"}
        />
      </Pressable>
      {atHome ? (
        <View className="gap-4">
          <Text variant="caption" tone="secondary" className="uppercase">
            {t("app.workout.equipmentYouHave")}
          </Text>
          <View className="flex-row flex-wrap">
            <ChoiceTile {...tileOf(BODYWEIGHT_EQUIPMENT)} isActive />
            {HOME_WORKOUT_EQUIPMENT.map((value) => (
              <ChoiceTile
                key={value}
                {...tileOf(value)}
                isActive={equipment.includes(value)}
                disabled={busy}
                onPress={() => onChange({ equipment: toggled(equipment, value) })}
              />
            ))}
          </View>
        </View>
      ) : null}
      <Text variant="caption" tone="secondary">
        {t("app.workout.equipmentStepHint")}
      </Text>
    </View>
  );
}
