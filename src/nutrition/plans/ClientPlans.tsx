import { useState } from "react";
import { View } from "react-native";
import type { NutritionPlanView } from "@/domain/nutrition/plan-view";
import { dayLogged, dayTargets } from "@/domain/nutrition/plan-week";
import { useI18n } from "@/i18n/provider";
import { ButtonRow } from "@/ui/ButtonRow";
import { cn } from "@/ui/cn";
import { Pressable } from "@/ui/Pressable";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { AdminButton } from "@/ui/staff/AdminButton";
import { CoachRoundActions } from "@/ui/staff/CoachRoundActions";
import { Panel } from "@/ui/staff/Panel";
import { Text } from "@/ui/Text";
import { CoachNutritionDaySummary } from "./CoachNutritionDaySummary";
import { FollowedPlanNote } from "./FollowedPlanNote";
import { PlanDayEditor } from "./PlanDayEditor";
import type { PlansLayoutProps } from "./plans-layout";

interface PlanCardProps extends Pick<PlansLayoutProps, "shown" | "removal"> {
  plan: NutritionPlanView;
  onEdit: () => void;
}

function PlanCard({ plan, shown, removal, onEdit }: PlanCardProps) {
  const { t } = useI18n();
  const isShown = plan === shown.plan;
  const name = plan.name || t("coach.clientDetail.unnamedPlan");
  return (
    <View
      className={cn(
        "gap-12 rounded-12 border p-12",
        isShown ? "border-m-primary bg-m-primary/5" : "border-m-divider",
      )}
    >
      <View className="flex-row items-center gap-8">
        <Pressable
          pressScale="none"
          hitSlop={{ top: 4, bottom: 4 }}
          accessibilityState={{ selected: isShown }}
          onPress={() => shown.selectPlan(plan)}
          className="min-w-0 flex-1"
        >
          <Text numberOfLines={1} className="font-semibold text-15">
            {name}
          </Text>
          <Text tone="secondary" className="text-13">
            {t("coach.clientDetail.mealSlotCount", { count: plan.meals.length })}
          </Text>
        </Pressable>
        <CoachRoundActions
          about={name}
          actions={[
            {
              key: "edit",
              tone: "amber",
              icon: "ph-pencil-simple",
              label: t("app.soloPlan.editPlan"),
              onClick: onEdit,
            },
            {
              key: "delete",
              tone: "red",
              icon: "ph-trash",
              label: t("coach.clientDetail.deleteNutrition"),
              disabled: removal.isRemoving,
              onClick: () => removal.ask(plan),
            },
          ]}
        />
      </View>
      {isShown ? (
        <View>
          {/* Names the day, since it is the one last opened in the editor and may be empty. */}
          <Text tone="secondary" className="text-13">
            {t(`plans.nutritionEditor.dayFull.${shown.day}`)}
          </Text>
          <CoachNutritionDaySummary
            isEmbedded
            logged={dayLogged(plan.meals, shown.day)}
            targets={dayTargets(plan.meals, shown.day)}
          />
        </View>
      ) : null}
    </View>
  );
}

interface ClientPlansProps extends PlansLayoutProps {
  onAssign: () => void;
}

/** A client's plans as the coach sees them; one opens over the screen to be edited. */
export function ClientPlans({ clientId, plans, shown, removal, onCreate, onAssign }: ClientPlansProps) {
  const { t } = useI18n();
  // The plan in the editor, which closes if that plan is gone instead of showing another one.
  const [editedId, setEditedId] = useState<string | null>(null);
  const { plan, day, setDay, selectPlan } = shown;
  const closeEditor = () => setEditedId(null);
  return (
    <>
      <Panel title={t("coach.clientDetail.nutritionHeading")}>
        {plans.length === 0 ? (
          <>
            <Text tone="secondary" className="text-12">
              {t("coach.clientDetail.nutritionHint")}
            </Text>
            <Text tone="secondary" className="text-13">
              {t("coach.clientDetail.noNutritionPlans")}
            </Text>
          </>
        ) : null}
        <ButtonRow>
          <AdminButton size="sm" variant="primary" startIcon="ph-copy" className="px-8" onPress={onAssign}>
            {t("coach.clientDetail.assignNutrition")}
          </AdminButton>
          <AdminButton size="sm" startIcon="ph-plus" className="px-8" onPress={onCreate}>
            {t("coach.clientDetail.createNutrition")}
          </AdminButton>
        </ButtonRow>
        {/* Names the followed plan, because the frame below only marks the open one. */}
        {plans.length > 1 ? <FollowedPlanNote clientId={clientId} /> : null}
        {plans.map((one) => (
          <PlanCard
            key={one.id}
            plan={one}
            shown={shown}
            removal={removal}
            onEdit={() => {
              selectPlan(one);
              setEditedId(one.id);
            }}
          />
        ))}
      </Panel>
      <Sheet screen open={plan?.id === editedId} onClose={closeEditor}>
        <SheetHead title={plan?.name || t("coach.clientDetail.unnamedPlan")} onClose={closeEditor} />
        <SheetScroll className="flex-1" contentContainerClassName="pb-24">
          {plan ? (
            <PlanDayEditor
              key={plan.id}
              clientId={clientId}
              plan={plan}
              day={day}
              onDayChange={setDay}
              isSelf={false}
            />
          ) : null}
        </SheetScroll>
      </Sheet>
    </>
  );
}
