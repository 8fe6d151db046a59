import type { ReactNode } from "react";
import { View } from "react-native";
import { numberFormatFor } from "@/domain/formatters";
import { roundedMacros } from "@/domain/nutrition/macros";
import type { MacroFields } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { MacroName } from "@/ui/charts/macros/MacroName";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Num } from "@/ui/Num";
import { Paper } from "@/ui/Paper";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";
import { TABULAR_NUMS } from "@/ui/tabular-nums";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

export interface CoachNutritionDaySummaryProps {
  /** The totals of the day's planned foods. */
  logged: MacroFields;
  /** A zero is no target. */
  targets: MacroFields;
  onCopyDay?: () => void;
  canCopy?: boolean;
  /** Without a surface of its own. */
  isEmbedded?: boolean;
}

const MACROS = ["protein", "carbs", "fat"] as const;
type Macro = (typeof MACROS)[number];

/** Up to this ratio, an excess still counts as on target. */
const TOLERATED = 1.05;

interface BarProps {
  ratio: number;
  height: number;
  className?: string;
  color?: string;
}

const Bar = ({ ratio, height, className, color }: BarProps) => (
  <View className="w-full overflow-hidden rounded-full bg-m-action" style={{ height }}>
    <View
      className={cn("h-full rounded-full", className)}
      style={{ width: `${Math.min(ratio, 1) * 100}%`, backgroundColor: color }}
    />
  </View>
);

function MacroColumn({ macro, planned, target }: { macro: Macro; planned: number; target: number }) {
  const { t, locale } = useI18n();
  const { fill } = useAppTheme().macro(macro);
  const { format } = numberFormatFor(locale);
  const unit = t("coach.nutrition.units.g");
  return (
    <View className="min-w-0 shrink grow gap-4">
      <View className="flex-row items-center gap-6">
        <View className="h-8 w-8 rounded-full" style={{ backgroundColor: fill }} />
        <MacroName macroKey={macro} variant="caption" tone="secondary" className="shrink" />
      </View>
      <Text numberOfLines={1} className="font-semibold text-14" style={TABULAR_NUMS}>
        {format(planned)}
        <Text tone="secondary" className="text-12">
          {target > 0 ? ` / ${format(target)} ${unit}` : ` ${unit}`}
        </Text>
      </Text>
      {target > 0 ? <Bar ratio={planned / target} height={4} color={fill} /> : null}
    </View>
  );
}

const SummaryFrame = ({ isEmbedded, children }: { isEmbedded: boolean; children: ReactNode }) =>
  isEmbedded ? <View className="gap-12">{children}</View> : <Paper className="gap-12 p-16">{children}</Paper>;

/** Compares the totals of a plan's day with its targets. */
export function CoachNutritionDaySummary({
  logged,
  targets,
  onCopyDay,
  canCopy = false,
  isEmbedded = false,
}: CoachNutritionDaySummaryProps) {
  const { t, locale } = useI18n();
  const { format } = numberFormatFor(locale);
  const planned = roundedMacros(logged);
  const target = roundedMacros(targets);
  const ratio = target.calories > 0 ? planned.calories / target.calories : null;
  const kcal = t("coach.nutrition.kcal");
  const isStacked = useHasLargeFont();
  return (
    <SummaryFrame isEmbedded={isEmbedded}>
      <View className={cn("gap-8", isStacked ? "items-start" : "flex-row items-center")}>
        <View className={cn("min-w-0 flex-row items-baseline gap-6", !isStacked && "flex-1")}>
          <Num className="font-bold text-28">{format(planned.calories)}</Num>
          <Text tone="secondary" numberOfLines={1} className="shrink text-14" style={TABULAR_NUMS}>
            {ratio === null ? kcal : `/ ${format(target.calories)} ${kcal}`}
          </Text>
        </View>
        {onCopyDay ? (
          <AdminButton size="sm" startIcon="ph-copy" disabled={!canCopy} onPress={onCopyDay}>
            {t("plans.copyDayButton")}
          </AdminButton>
        ) : null}
      </View>
      {ratio === null ? null : (
        <Bar ratio={ratio} height={6} className={ratio > TOLERATED ? "bg-warning" : "bg-m-primary"} />
      )}
      <View className="flex-row gap-12">
        {MACROS.map((macro) => (
          <MacroColumn key={macro} macro={macro} planned={planned[macro]} target={target[macro]} />
        ))}
      </View>
    </SummaryFrame>
  );
}
