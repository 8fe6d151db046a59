import { useShellActions } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { MoreRow } from "@/more/MoreRow";
import { MoreSection } from "@/more/MoreSection";
import { TabStandIn } from "./TabStandIn";

/** Holds the place of the Train tab: the client's plan, a new one, and the own workouts. */
export function TrainTabStandIn() {
  const { t } = useI18n();
  const { set, patch } = useShellActions();
  return (
    <TabStandIn tab="train">
      <MoreSection title={t("app.shell.titles.train")}>
        <MoreRow
          icon="ph-notebook"
          title={t("app.fitness.planFallback")}
          onPress={() => set("sheet", "trainingPlan")}
        />
        <MoreRow
          icon="ph-plus"
          title={t("mobile.ownMealPlan.submit")}
          onPress={() => patch({ sheet: "trainingPlan", trainingPlanStart: "quick" })}
        />
        <MoreRow
          icon="ph-barbell"
          title={t("app.workout.templatesTitle")}
          onPress={() => set("sheet", "workoutTemplates")}
          divider={false}
        />
      </MoreSection>
    </TabStandIn>
  );
}
