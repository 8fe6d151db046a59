import { useState } from "react";
import { View } from "react-native";
import { utcNoonOf } from "@/domain/dates";
import type { PlanSupplement } from "@/domain/nutrition/records";
import { listNamed, localizedName } from "@/domain/replies";
import { useLogSupplement, useSupplementLogs } from "@/hooks/nutrition/nutrition";
import { usePlanSupplements } from "@/hooks/nutrition/plan-supplements";
import { hasBeenFetched, isNonNetworkError, useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { useToday } from "@/platform/today";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { type BurstOrigin, celebrateGoal } from "@/ui/confetti/goal-burst";
import { useHasLargeFont } from "@/ui/font-scaling";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";
import { SupplementTile, type SupplementTileItem } from "./SupplementTile";

const GAP = 8;
const MOST_COLUMNS = 3;

const tileOf = (entry: PlanSupplement, language: string): SupplementTileItem => ({
  id: entry.supplementId ?? "",
  planSupplementId: entry.id ?? "",
  name: localizedName(entry.supplement?.name, language) || entry.supplementId || "",
  dosage: entry.dosage || entry.supplement?.dosage || "",
  timing: entry.timing || entry.supplement?.timing || "",
});

interface SupplementsCardProps {
  hasCoach?: boolean;
  /** Opens the client's own plan. Ignored with `hasCoach`, since the coach manages the plan then. */
  onSetUp?: () => void;
}

/** The supplements of a day, taken with a tap each. */
export function SupplementsCard({ hasCoach = false, onSetUp }: SupplementsCardProps) {
  const { t, locale } = useI18n();
  const today = useToday();
  const planQuery = usePlanSupplements();
  const logsQuery = useSupplementLogs({ date: today });
  const { failures, isRetrying, retry } = useQueryStatus({ plan: planQuery, logs: logsQuery });
  const { mutateAsync: logSupplement } = useLogSupplement();
  const [rowWidth, setRowWidth] = useState(0);
  const hasLargeLetters = useHasLargeFont();

  const items = listNamed(planQuery.data, "supplements").map((entry) => tileOf(entry, locale));
  const taken = new Set(listNamed(logsQuery.data, "supplements").map(({ supplementId }) => supplementId));
  const isTaken = ({ id }: SupplementTileItem) => taken.has(id);
  const setUp = hasCoach ? undefined : onSetUp;

  const take = async (item: SupplementTileItem, at: BurstOrigin) => {
    if (!item.id) return;
    celebrateGoal(at);
    const isLast = items.every((other) => other.id === item.id || isTaken(other));
    try {
      await logSupplement({
        supplementId: item.id,
        dosage: item.dosage || null,
        takenAt: utcNoonOf(today),
      });
      if (isLast) celebrateGoal();
      toast.success(t(isLast ? "mobile.supplementsCard.allTaken" : "app.day.vitaminLogged"));
    } catch {
      toast.error(t("app.day.vitaminLogError"));
    }
  };

  const columns = Math.min(hasLargeLetters ? 1 : MOST_COLUMNS, Math.max(1, items.length));
  const width = (rowWidth - GAP * (columns - 1)) / columns;
  const content = () => {
    // A log that can't be loaded offline isn't an error here: nothing counts as taken yet.
    if (failures.plan || isNonNetworkError(failures.logs))
      return <LoadFailed text={t("app.day.supplementsLoadError")} onRetry={retry} retrying={isRetrying} />;
    if (planQuery.data === undefined || (!hasBeenFetched(logsQuery) && !failures.logs))
      return <Skeleton height={124} />;
    if (items.length === 0)
      return (
        <>
          <Text tone="secondary">{t("app.day.noSupplementPlan")}</Text>
          {setUp ? (
            <Button
              variant="contained"
              size="large"
              fullWidth
              className="rounded-full"
              startIcon="ph-plus"
              onPress={setUp}
            >
              {t("mobile.ownMealPlan.supplementsCta")}
            </Button>
          ) : null}
        </>
      );
    return (
      <View
        className="flex-row flex-wrap"
        style={{ gap: GAP }}
        onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)}
      >
        {rowWidth > 0
          ? items.map((item) => (
              <SupplementTile
                key={item.planSupplementId || item.id}
                item={item}
                isTaken={isTaken(item)}
                width={width}
                onTake={take}
              />
            ))
          : null}
      </View>
    );
  };

  const done = items.filter(isTaken).length;
  return (
    <Card className="gap-12 p-16">
      <View className="flex-row flex-wrap items-center gap-x-8 gap-y-2">
        <Text variant="h6" accessibilityRole="header" numberOfLines={1} className="max-w-full grow">
          {t("app.day.supplementsTitle")}
        </Text>
        {items.length > 0 ? (
          <>
            <Text tone="secondary" className="shrink-0 font-semibold text-12">
              {t("app.nutritionScreen.supplementsTaken", { done, total: items.length })}
            </Text>
            {setUp ? (
              <Pressable
                pressScale="button"
                hitSlop={{ top: 14, bottom: 14, left: 8, right: 8 }}
                accessibilityLabel={t("edit")}
                accessibilityValue={spokenValue(t("app.day.supplementsTitle"))}
                onPress={setUp}
              >
                <Text tone="brand" className="font-semibold text-13">
                  {t("edit")}
                </Text>
              </Pressable>
            ) : null}
          </>
        ) : null}
      </View>
      {content()}
    </Card>
  );
}
