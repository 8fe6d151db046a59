import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { clamp, numberOrZero, roundTo } from "@/domain/numbers";
import { useAddMeasurement } from "@/hooks/day/measurements";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { today } from "@/platform/today";
import { Button } from "@/ui/Button";
import { lockedWhile } from "@/ui/locked-while";
import { Text } from "@/ui/Text";
import { BodyDialogHead } from "./BodyDialogHead";
import { RulerFigure } from "./RulerFigure";
import { useRulerValue } from "./use-ruler-value";
import { useSaveNotices } from "./use-save-notices";
import { WeightRuler } from "./WeightRuler";

const LEAST = 3;
const MOST = 60;
const NOTHING_KNOWN = 20;

function useKnownBodyFat(): number | null {
  const id = useCurrentUser()?.id;
  const { summary } = useProgressScreenData(id, { enabled: Boolean(id), ownData: true });
  const known = numberOrZero(summary.latestBodyFat);
  return known > 0 ? clamp(roundTo(known, 1), LEAST, MOST) : null;
}

/** Today's body fat in percent, set on a ruler. */
export function LogBodyFatDialog({ onClose }: { onClose: () => void }) {
  const { t, locale } = useI18n();
  const ruler = useRulerValue(useKnownBodyFat(), NOTHING_KNOWN);
  const add = useAddMeasurement(useSaveNotices("bodyFat"));
  const figure = numberFormatFor(locale, { decimals: 1, fixed: true }).format(ruler.value);

  return (
    <View {...lockedWhile(add.isPending)} className="gap-16">
      <BodyDialogHead
        icon="ph-percent"
        title={t("app.dialog.bodyFat.title")}
        onClose={onClose}
        disabled={add.isPending}
      />
      <Text tone="secondary" className="text-14">
        {t("app.dialog.bodyFat.intro")}
      </Text>
      <RulerFigure figure={figure} unit="%" />
      <WeightRuler
        key={ruler.rulerKey}
        value={ruler.value}
        minimum={LEAST}
        maximum={MOST}
        onChange={ruler.change}
        accessibilityLabel={t("app.dialog.bodyFat.label")}
        accessibilityValueText={`${figure} %`}
      />
      <Button
        variant="contained"
        size="large"
        fullWidth
        loading={add.isPending}
        onPress={() => add.mutate({ date: today(), bodyFat: ruler.value }, { onSuccess: onClose })}
      >
        {t("app.dialog.common.save")}
      </Button>
    </View>
  );
}
