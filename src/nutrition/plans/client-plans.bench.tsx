import { asArray } from "@/domain/replies";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { StaffSurface } from "@/ui/theme/StaffSurface";
import { Case } from "@/ui/workbench/Case";
import { CoachClientNutritionPlans } from "./CoachClientNutritionPlans";
import { CoachNutritionDaySummary } from "./CoachNutritionDaySummary";
import { NutritionDayTabs } from "./NutritionDayTabs";

const CLIENT = { id: "user-jonas", name: "Jonas Keller" };

function ClientPlansCase() {
  const { data } = useActivePlans({ clientId: CLIENT.id });
  return data ? <CoachClientNutritionPlans client={CLIENT} plans={asArray(data)} /> : null;
}

/** The coach's view of a client's plans. Needs the coach "sara" to be signed in. */
export default function ClientPlansBench() {
  return (
    <>
      <Case name="client">
        <StaffSurface>
          <ClientPlansCase />
        </StaffSurface>
      </Case>
      <Case name="day tabs">
        <NutritionDayTabs value="everyday" onChange={() => undefined} />
      </Case>
      <Case name="over the target" className="gap-12">
        <CoachNutritionDaySummary
          logged={{ calories: 525, protein: 210, carbs: 30, fat: 12 }}
          targets={{ calories: 500, protein: 165, carbs: 240, fat: 0 }}
        />
        <CoachNutritionDaySummary
          logged={{ calories: 1850.4, protein: 210, carbs: 30, fat: 12 }}
          targets={{ calories: 500, protein: 165, carbs: 240, fat: 70 }}
          onCopyDay={() => undefined}
        />
      </Case>
    </>
  );
}
