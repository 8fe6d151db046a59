import { buildDayMetricValues } from "@/domain/health/day-values";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { celebrateGoal } from "@/ui/confetti/goal-burst";
import { Case, useCalls } from "@/ui/workbench/Case";
import { DayLifestyleTiles } from "./metrics/DayLifestyleTiles";
import { DayNutritionRing } from "./rings/DayNutritionRing";
import { NutritionDailyTotals } from "./rings/NutritionDailyTotals";
import { WaterGlassCard } from "./water/WaterGlassCard";

const TARGETS = { calories: 2200, protein: 165, carbs: 240, fat: 70 };
const EATEN = {
  nothing: { calories: 0, protein: 0, carbs: 0, fat: 0 },
  some: { calories: 1250, protein: 80, carbs: 130, fat: 40 },
  "too much": { calories: 2330, protein: 165, carbs: 500, fat: 105 },
};

const VALUES = buildDayMetricValues({
  healthDay: { connected: true, steps: 8400, floors: 4, menstrualFlow: "light" },
  lifestyle: { waterLiters: 1.25, sleepHours: 7.5 },
});

/** The drawings of a day at amounts that a demo account never reaches. */
export default function DayBench() {
  const calls = useCalls();
  return (
    <>
      {Object.entries(EATEN).map(([name, eaten]) => (
        <Case key={name} name={name} className="gap-12">
          <Card className="flex-row items-center justify-between p-12">
            <DayNutritionRing eaten={eaten} targets={TARGETS} displayWidth={120} />
            <NutritionDailyTotals eaten={eaten} targets={TARGETS} isEmbedded />
          </Card>
        </Case>
      ))}
      <Case name="water" className="gap-12">
        {[0, 1.25, 3].map((liters) => (
          <WaterGlassCard
            key={liters}
            liters={liters}
            onAddGlass={calls("onAddGlass")}
            onOpenDrinks={calls("onOpenDrinks")}
            onOpenDetails={calls("onOpenDetails")}
          />
        ))}
      </Case>
      <Case name="tiles">
        <DayLifestyleTiles
          values={VALUES}
          visibleMetricIds={["hydration", "sleep", "steps", "floors", "cycle", "mindfulMinutes"]}
          todayIso="2026-05-04"
          gender="female"
          isConnected
          onPressMetric={{ hydration: calls("hydration"), mindfulMinutes: calls("mindfulMinutes") }}
          onEditMetrics={calls("onEditMetrics")}
        />
      </Case>
      <Case name="goal">
        <Button variant="contained" onPress={() => celebrateGoal()}>
          Celebrate
        </Button>
      </Case>
    </>
  );
}
