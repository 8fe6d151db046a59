import { useState } from "react";
import { Card } from "@/ui/Card";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AddToSlotButton } from "../logged/AddToSlotButton";
import { MealPlanExtraFoodRow } from "./MealPlanExtraFoodRow";
import { MealPlanFoodRow } from "./MealPlanFoodRow";

const LONG = "Wholegrain flatbread with roasted peppers, aubergine and tahini";

function Row({ name, isInteractive = true }: { name: string; isInteractive?: boolean }) {
  const [status, setStatus] = useState<"accepted" | "skipped" | "pending">("pending");
  const toggle = (to: "accepted" | "skipped") => () => setStatus(status === to ? "pending" : to);
  return (
    <MealPlanFoodRow
      foodName={name}
      foodDetail="150 g · 312 kcal"
      status={status}
      isInteractive={isInteractive}
      onToggleEaten={toggle("accepted")}
      onToggleSkipped={toggle("skipped")}
      onEdit={status === "accepted" ? () => undefined : undefined}
    />
  );
}

/** The rows of a planned meal in states that come together on no demo day. */
export default function ChecklistBench() {
  const calls = useCalls();
  const still = { isInteractive: false, onToggleEaten: calls("eaten"), onToggleSkipped: calls("skipped") };
  const extra = { calories: 94.4, onEdit: calls("onEdit"), onDelete: calls("onDelete") };
  return (
    <>
      <Case name="planned">
        <Card className="p-16">
          <Row name="Salmon" />
          <Row name={LONG} />
        </Card>
      </Case>
      <Case name="read only">
        <Card className="p-16">
          <MealPlanFoodRow {...still} foodName="Salmon" foodDetail="150 g · 312 kcal" status="accepted" />
          <MealPlanFoodRow {...still} foodName={LONG} foodDetail="80 g · 220 kcal" status="skipped" />
        </Card>
      </Case>
      <Case name="extra">
        <Card className="p-16">
          <MealPlanExtraFoodRow
            {...extra}
            name="Apple"
            isBusy={false}
            isOffPlan={false}
            isWaitingForCoach={false}
          />
          <MealPlanExtraFoodRow {...extra} name={LONG} isBusy={false} isOffPlan isWaitingForCoach />
          <MealPlanExtraFoodRow {...extra} name="Almonds" isBusy isOffPlan isWaitingForCoach={false} />
        </Card>
      </Case>
      <Case name="add">
        <AddToSlotButton label={`Add to ${LONG}`} onPress={calls("onPress")} />
      </Case>
    </>
  );
}
