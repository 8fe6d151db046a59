import type { ReactNode } from "react";
import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import type { MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import { bmiCategory, calculateBmi } from "@/domain/nutrition/body-calculator";
import { BMI_CATEGORY_META } from "@/domain/nutrition/body-data";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { cn } from "@/ui/cn";
import { Chip } from "@/ui/forms/Chip";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";

interface TileProps {
  label: string;
  value: string;
  /** Label and figure in one row. */
  isFlat?: boolean;
  children?: ReactNode;
}

function Tile({ label, value, isFlat = false, children }: TileProps) {
  return (
    <Card className={cn("min-w-0 flex-1 p-16", isFlat ? "flex-row items-center justify-between" : "gap-4")}>
      <Text variant="label" tone="secondary">
        {label}
      </Text>
      <Text className={cn("font-extrabold", isFlat ? "text-18" : "text-24")} style={TABULAR_NUMS}>
        {value}
      </Text>
      {children}
    </Card>
  );
}

interface WeightTilesProps {
  measurements: readonly MeasurementDay[];
  /** The last weight of the chosen range. */
  weight: number | null;
  heightCm?: number | null;
  isCoach: boolean;
}

/** Body-mass index and body fat. The latter is the newest that was ever measured, whatever the range. */
export function WeightTiles({ measurements, weight, heightCm, isCoach }: WeightTilesProps) {
  const { t, locale } = useI18n();
  const inTenths = (value: number | null, unit = "") =>
    value === null ? "—" : `${numberFormatFor(locale, { decimals: 1, fixed: true }).format(value)}${unit}`;
  const bmi = calculateBmi(weight, heightCm);
  const category = bmiCategory(bmi);
  const bodyFat = measurements.map((day) => enteredNumber(day.bodyFat)).find((value) => value !== null);
  return (
    <View className="flex-row gap-12">
      {heightCm ? (
        <Tile label={t("progress.weight.bmi")} value={inTenths(bmi)}>
          {category ? (
            <Chip
              size="small"
              color={BMI_CATEGORY_META[category].color}
              label={t(BMI_CATEGORY_META[category].key)}
            />
          ) : null}
        </Tile>
      ) : null}
      <Tile label={t("progress.weight.bodyFat")} value={inTenths(bodyFat ?? null, "%")} isFlat={isCoach} />
    </View>
  );
}
