import { View } from "react-native";
import { BODY_MAP_SITES, type BodySite } from "@/domain/day/body-map-sites";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber, roundTo } from "@/domain/numbers";
import { positiveOrNull } from "@/domain/nutrition/body-estimate";
import type { Numeric } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { MuscleMap } from "@/ui/charts/MuscleMap";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";
import { BodyStatTile } from "./BodyStatTile";
import { ProgressBmiSection } from "./ProgressBmiSection";
import { ProgressBodySummary } from "./ProgressBodySummary";
import { QuickAddSheet } from "./QuickAddSheet";
import { SitePill } from "./SitePill";

interface ProgressBodyMapProps {
  measurements: readonly MeasurementDay[];
  heightCm?: Numeric;
  clientId?: string;
  canManage: boolean;
}

const FIGURE_HEIGHT = 440;

/** The field's value on the newest day that has one. */
function latestIn(measurements: readonly MeasurementDay[], field: BodySite | "weight" | "height") {
  for (const day of measurements) {
    const value = day.date ? enteredNumber(day[field]) : null;
    if (value !== null) return value;
  }
  return null;
}

const ratio = (part: number | null, whole: number | null): number | null =>
  part && whole ? roundTo(part / whole, 2) : null;

/** The body with its girths. A client logs one by a tap on it. */
export function ProgressBodyMap({ measurements, heightCm, clientId, canManage }: ProgressBodyMapProps) {
  const { t } = useI18n();
  const profile = unwrap(useNutritionProfile({ enabled: canManage }).data);
  const { opened: site, open: measure, close: closeSite } = useDisclosure<BodySite>();
  const { isOpen: isCalculating, open: calculate, close: closeCalculator } = useDisclosure();
  const calculator = useRetainedValue(isCalculating);

  const latest = Object.fromEntries(
    BODY_MAP_SITES.map(({ field }) => [field, latestIn(measurements, field)]),
  ) as Record<BodySite, number | null>;
  const ownProfile = canManage ? profile : null;
  const height =
    latestIn(measurements, "height") ?? positiveOrNull(heightCm) ?? positiveOrNull(ownProfile?.heightCm);
  const weight = latestIn(measurements, "weight") ?? positiveOrNull(ownProfile?.weightKg);

  return (
    <View className="gap-12">
      {/* On a tablet too the girths stand beside the body. */}
      <View className="w-full max-w-400 self-center" style={{ height: FIGURE_HEIGHT }}>
        <MuscleMap view="front" height={FIGURE_HEIGHT} />
        {BODY_MAP_SITES.map((one) => (
          <SitePill
            key={one.field}
            site={one}
            value={latest[one.field]}
            onPress={canManage ? () => measure(one.field) : undefined}
          />
        ))}
      </View>
      <View className="flex-row flex-wrap gap-6">
        <BodyStatTile
          label={t("progress.bodyMap.stats.weight")}
          value={weight && roundTo(weight, 1)}
          unit={t("progress.bodyMap.unitKg")}
        />
        <BodyStatTile
          label={t("progress.bodyMap.stats.height")}
          value={height && roundTo(height)}
          unit={t("progress.bodyMap.unit")}
        />
        <BodyStatTile label={t("progress.bodyMap.stats.whr")} value={ratio(latest.waist, latest.hips)} />
        <BodyStatTile label={t("progress.bodyMap.stats.whtr")} value={ratio(latest.waist, height)} />
      </View>
      {canManage ? (
        <>
          <ProgressBodySummary measurements={measurements} />
          <Button variant="outlined" fullWidth startIcon="ph-calculator" onPress={() => calculate(true)}>
            {t("progress.bodyMap.openBmi")}
          </Button>
          <Sheet open={isCalculating} onClose={closeCalculator} tall>
            <SheetHead title={t("progress.sections.bmi")} onClose={closeCalculator} />
            <ProgressBmiSection
              key={calculator.opening}
              measurements={measurements}
              onSaved={closeCalculator}
            />
          </Sheet>
          <QuickAddSheet site={site} latest={latest} clientId={clientId} onClose={closeSite} />
        </>
      ) : null}
    </View>
  );
}
