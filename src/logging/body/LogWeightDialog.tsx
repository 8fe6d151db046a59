import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { clamp, numberBlankAsZero, numberOrZero } from "@/domain/numbers";
import { calculateBmi } from "@/domain/nutrition/body-calculator";
import { unwrap } from "@/domain/replies";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useCurrentUser } from "@/hooks/me";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { lockedWhile } from "@/ui/locked-while";
import { Text } from "@/ui/Text";
import { BodyDialogHead } from "./BodyDialogHead";
import { RulerFigure } from "./RulerFigure";
import { useLogWeight } from "./use-log-weight";
import { useRulerValue } from "./use-ruler-value";
import { WeightRuler } from "./WeightRuler";

const LEAST = 30;
const MOST = 250;
const NOTHING_KNOWN = 70;
/** Nobody weighs as much: such a figure is a mistake. */
const UNBELIEVABLE = 500;

const weightIn = (value: unknown): number | null => {
  const weight = numberBlankAsZero(value ?? null) ?? 0;
  return weight > 0 ? weight : null;
};

function useKnownWeight(profileWeight: unknown): number | null {
  const id = useCurrentUser()?.id;
  const { summary } = useProgressScreenData(id, { enabled: Boolean(id), ownData: true });
  const known = weightIn(summary.latestWeight) ?? weightIn(profileWeight);
  return known === null || known >= UNBELIEVABLE ? null : clamp(known, LEAST, MOST);
}

/** Today's weight, set on a ruler. */
export function LogWeightDialog({ onClose }: { onClose: () => void }) {
  const { t, locale } = useI18n();
  const profile = unwrap(useNutritionProfile().data);
  const ruler = useRulerValue(useKnownWeight(profile?.weightKg), NOTHING_KNOWN);
  const save = useLogWeight();
  const bmi = calculateBmi(ruler.value, numberOrZero(profile?.heightCm));
  const unit = t("app.dayMetrics.units.kg");
  const figure = numberFormatFor(locale, { decimals: 1, fixed: true }).format(ruler.value);

  return (
    <View {...lockedWhile(save.isPending)} className="gap-16">
      <BodyDialogHead
        icon="ph-scales"
        title={t("app.dialog.weight.title")}
        onClose={onClose}
        disabled={save.isPending}
      />
      <Text tone="secondary" className="text-14">
        {t("app.dialog.weight.intro")}
      </Text>
      <View>
        <RulerFigure figure={figure} unit={unit} />
        <Text tone="secondary" className="text-center text-13">
          {bmi === null
            ? " "
            : t("app.dialog.weight.bmiPreview", {
                bmi: numberFormatFor(locale, { decimals: 1 }).format(bmi),
              })}
        </Text>
      </View>
      <WeightRuler
        key={ruler.rulerKey}
        value={ruler.value}
        minimum={LEAST}
        maximum={MOST}
        onChange={ruler.change}
        accessibilityLabel={t("app.dialog.weight.label")}
        accessibilityValueText={`${figure} ${unit}`}
      />
      <Button
        variant="contained"
        size="large"
        fullWidth
        loading={save.isPending}
        onPress={() => save.mutate(ruler.value, { onSuccess: onClose })}
      >
        {t("app.dialog.common.save")}
      </Button>
    </View>
  );
}
