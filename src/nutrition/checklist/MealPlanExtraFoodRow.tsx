import { View } from "react-native";
import Animated, { FadeInDown } from "react-native-reanimated";
import { roundTo } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { SwipeActionsRow } from "@/ui/staff/grouped-list/SwipeActionsRow";
import { Text } from "@/ui/Text";
import { TextWithEnd } from "@/ui/TextWithEnd";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

const ENTERING = FadeInDown.duration(280);

interface MealPlanExtraFoodRowProps {
  name: string;
  calories: number;
  /** The food is being deleted. */
  isBusy: boolean;
  /** Marks it as not part of the coach's plan. */
  isOffPlan: boolean;
  isWaitingForCoach: boolean;
  onEdit: () => void;
  onDelete: () => void;
}

/** A food that was eaten outside the plan. */
export function MealPlanExtraFoodRow({
  name,
  calories,
  isBusy,
  isOffPlan,
  isWaitingForCoach,
  onEdit,
  onDelete,
}: MealPlanExtraFoodRowProps) {
  const { t } = useI18n();
  const { main, ink } = useAppTheme().metric("mint");
  return (
    <Animated.View entering={ENTERING}>
      <SwipeActionsRow
        isCompact
        about={name}
        swipeActions={
          isBusy
            ? []
            : [
                { label: t("edit"), icon: "ph-pencil-simple", onPress: onEdit },
                { label: t("delete"), icon: "ph-trash", tone: "danger", onPress: onDelete },
              ]
        }
      >
        <View
          className={cn("-outline-offset-2 min-h-44 flex-row items-center gap-10", isBusy && "opacity-50")}
        >
          <View className="h-26 w-26 items-center justify-center rounded-8" style={{ backgroundColor: main }}>
            <Icon n="ph-plus" s={14} color={ink} />
          </View>
          <TextWithEnd
            className="gap-10"
            end={
              <>
                {isWaitingForCoach ? (
                  <Text tone="secondary" className="shrink-0 rounded-full bg-m-action px-8 py-2 text-11">
                    {t("app.day.waitingForCoach")}
                  </Text>
                ) : null}
                {isOffPlan ? (
                  <View
                    accessibilityLabel={t("app.nutritionScreen.offPlanItem")}
                    className="h-8 w-8 rounded-full bg-m-primary"
                  />
                ) : null}
                <Text tone="secondary" className="shrink-0 text-12 tabular-nums">
                  {`${roundTo(calories)} ${t("app.nutritionScreen.unitKcal")}`}
                </Text>
              </>
            }
          >
            <Text numberOfLines={1} className="font-semibold text-14">
              {name}
            </Text>
          </TextWithEnd>
        </View>
      </SwipeActionsRow>
    </Animated.View>
  );
}
