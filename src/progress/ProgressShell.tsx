import { type ReactNode, useState } from "react";
import { View } from "react-native";
import Animated, { FadeIn } from "react-native-reanimated";
import type { ProgressSection } from "@/domain/day/progress-sections";
import { positiveOrNull } from "@/domain/nutrition/body-estimate";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useQueryStatus } from "@/hooks/query-status";
import { dateLocaleFor } from "@/i18n/date-locale";
import { useI18n } from "@/i18n/provider";
import { Card } from "@/ui/Card";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { ProgressMeasurementsSection } from "./body/ProgressMeasurementsSection";
import { ProgressWeightSection } from "./body/ProgressWeightSection";
import { OwnHealth } from "./OwnHealth";
import { ProgressLoadingFallback } from "./ProgressLoadingFallback";
import { ProgressMusclesSection } from "./ProgressMusclesSection";
import { ProgressSectionChips } from "./ProgressSectionChips";
import { ProgressPhotosSection } from "./photos/ProgressPhotosSection";
import type { ProgressActions, ProgressSectionProps, ProgressVariant } from "./section-props";
import { useProgressRange } from "./use-progress-range";

const APPEARING = FadeIn.duration(200);

const BODIES: Readonly<Record<ProgressSection, (props: ProgressSectionProps) => ReactNode>> = {
  health: ({ variant, onStartWorkout }) =>
    variant === "client" ? <OwnHealth onStartWorkout={onStartWorkout} /> : null,
  weight: (props) => (
    <View className="gap-12">
      <ProgressMeasurementsSection {...props} />
      <ProgressWeightSection {...props} />
    </View>
  ),
  photos: (props) => <ProgressPhotosSection {...props} active />,
  muscles: (props) => <ProgressMusclesSection {...props} />,
};

/** Sections that show check-ins. Before these are loaded, it would look as if the client had none. */
const FROM_CHECK_INS: readonly ProgressSection[] = ["weight", "photos"];

export interface ProgressShellProps {
  clientId?: string;
  /** Held by the screen around it, so that a link can open a section. */
  section: ProgressSection;
  onSectionChange: (section: ProgressSection) => void;
  variant?: ProgressVariant;
  showHeading?: boolean;
  headerAction?: ReactNode;
  actions?: ProgressActions;
}

/** How far a client has come, for themselves or for their coach. */
export function ProgressShell({
  clientId,
  section,
  onSectionChange,
  variant = "client",
  showHeading = variant === "client",
  headerAction,
  actions,
}: ProgressShellProps) {
  const { t, locale } = useI18n();
  const { rangeKey, setRangeKey } = useProgressRange();
  const ownData = variant === "client";
  const { measurements, workoutLogs, summary, progressQuery } = useProgressScreenData(clientId, {
    enabled: Boolean(clientId),
    ownData,
  });
  const { isFailed, isUnknown, isRetrying, retry } = useQueryStatus({ progress: progressQuery });
  const profile: (NutritionProfile & { height?: unknown }) | null = unwrap(
    useNutritionProfile({ enabled: ownData }).data,
  );
  // Once shown, it stays, even while a failed request is retried.
  const [isBegun, setIsBegun] = useState(false);
  if (!isBegun && (isFailed || !isUnknown)) setIsBegun(true);
  if (!isBegun) return <ProgressLoadingFallback />;

  const props: ProgressSectionProps = {
    ...actions,
    measurements,
    workoutLogs,
    summary,
    rangeKey,
    onRangeChange: setRangeKey,
    dateLocale: dateLocaleFor(locale),
    heightCm: ownData ? (positiveOrNull(profile?.height) ?? positiveOrNull(profile?.heightCm)) : null,
    clientId,
    variant,
  };
  return (
    <View className="gap-16">
      {showHeading ? (
        <Text accessibilityRole="header" className="font-bold text-24">
          {t("progress.heading")}
        </Text>
      ) : null}
      <View className="gap-10">
        {headerAction}
        <ProgressSectionChips section={section} onSectionChange={onSectionChange} variant={variant} />
      </View>
      <Animated.View key={section} entering={APPEARING}>
        {!isUnknown || !FROM_CHECK_INS.includes(section) ? (
          BODIES[section]?.(props)
        ) : isFailed ? (
          <Card className="px-16">
            <LoadFailed text={t("progress.loadFailed")} onRetry={retry} retrying={isRetrying} />
          </Card>
        ) : (
          <ProgressLoadingFallback />
        )}
      </Animated.View>
    </View>
  );
}
