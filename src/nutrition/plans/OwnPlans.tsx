import { ScrollView, View } from "react-native";
import { resolveNutritionTargets } from "@/domain/nutrition/macros";
import { dayLogged, dayTargets } from "@/domain/nutrition/plan-week";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Paper } from "@/ui/Paper";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { CoachNutritionDaySummary } from "./CoachNutritionDaySummary";
import { PlanDayEditor } from "./PlanDayEditor";
import type { PlansLayoutProps } from "./plans-layout";

function PlanPills({
  plans,
  shown: { plan: selected, selectPlan },
}: Pick<PlansLayoutProps, "plans" | "shown">) {
  const { t } = useI18n();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      // A `ScrollView` clips touches, too: the padding makes room for the tabs' `hitSlop`.
      className="-my-2 grow-0"
      contentContainerClassName="gap-8 py-2"
    >
      {plans.map((plan) => {
        const isSelected = plan === selected;
        return (
          <Pressable
            key={plan.id}
            pressScale="button"
            hitSlop={{ top: 2, bottom: 2 }}
            accessibilityRole="tab"
            accessibilityState={{ selected: isSelected }}
            onPress={() => selectPlan(plan)}
            className={cn(
              "min-h-40 max-w-220 justify-center rounded-full border px-16",
              isSelected ? "border-m-primary bg-m-primary/10" : "border-m-divider bg-m-paper",
            )}
          >
            <Text numberOfLines={1} className="font-medium text-14">
              {plan.name || t("mobile.ownMealPlan.defaultName")}
            </Text>
          </Pressable>
        );
      })}
    </ScrollView>
  );
}

function NoPlan({ onCreate }: { onCreate: () => void }) {
  const { t } = useI18n();
  return (
    <View className="items-center gap-16 px-8 py-40">
      <Icon n="ph-fork-knife" s={40} className="text-brand-text" />
      <Text tone="secondary" className="text-center">
        {t("mobile.ownMealPlan.cardHint")}
      </Text>
      <Button variant="contained" size="large" fullWidth startIcon="ph-plus" onPress={onCreate}>
        {t("mobile.ownMealPlan.create")}
      </Button>
    </View>
  );
}

/** A client's own plans: one is shown with its days right away. */
export function OwnPlans({ clientId, plans, shown, removal, onCreate }: PlansLayoutProps) {
  const { t } = useI18n();
  const { data: profile } = useNutritionProfile();
  const { plan, day, setDay } = shown;
  if (!plan) return <NoPlan onCreate={onCreate} />;
  const planned = dayTargets(plan.meals, day);
  // If the meals have no targets, the client's daily target is used once it is loaded.
  const isFromPlan = planned.calories > 0 || profile === undefined;
  return (
    <View className="gap-16">
      {plans.length > 1 ? <PlanPills plans={plans} shown={shown} /> : null}
      <CoachNutritionDaySummary
        logged={dayLogged(plan.meals, day)}
        targets={isFromPlan ? planned : resolveNutritionTargets(profile)}
      />
      <Paper className="overflow-hidden pt-16">
        <PlanDayEditor key={plan.id} clientId={clientId} plan={plan} day={day} onDayChange={setDay} isSelf />
      </Paper>
      <Button
        variant="outlined"
        color="error"
        startIcon="ph-trash"
        disabled={removal.isRemoving}
        onPress={() => removal.ask(plan)}
      >
        {t("coach.clientDetail.deleteNutrition")}
      </Button>
    </View>
  );
}
