import { Button } from "../../Button";
import { Card } from "../../Card";
import { Case, useBenchValue } from "../../workbench/Case";
import { MacroLineCard } from "./MacroLineCard";
import { MacroSummaryCard } from "./MacroSummaryCard";
import type { MacroAmounts, MacroShares } from "./macro-shares";

const AMOUNTS: Record<string, { macros: MacroAmounts; shares: MacroShares }> = {
  meal: {
    macros: { calories: 1250, protein: 62.5, carbs: 156, fat: 41.7 },
    shares: { carbsPercent: 50, fatPercent: 30, proteinPercent: 20 },
  },
  "pure fat": {
    macros: { calories: 88.4, protein: 0, carbs: 0, fat: 10 },
    shares: { carbsPercent: 0, fatPercent: 100, proteinPercent: 0 },
  },
  "next to nothing": {
    macros: { calories: 52, protein: 11, carbs: 0.1, fat: 0.5 },
    shares: { carbsPercent: 1, fatPercent: 9, proteinPercent: 90 },
  },
  nothing: { macros: {}, shares: {} },
};

export default function MacroCardsBench() {
  const [name, setName] = useBenchValue("meal", "amount");
  const changing = AMOUNTS[name] ?? { macros: {}, shares: {} };
  return (
    <>
      {Object.entries(AMOUNTS).map(([state, amount]) => (
        <Case key={state} name={state} className="gap-12">
          <MacroSummaryCard title="Nutrients for 150 Grams" trailing="1 serving" {...amount} />
          <Card className="p-16">
            <MacroLineCard {...amount} caption={state === "meal" ? "Total" : undefined} />
          </Card>
        </Case>
      ))}
      <Case name="changing" className="gap-12">
        <MacroSummaryCard title="Changing" {...changing} />
        {Object.keys(AMOUNTS).map((state) => (
          <Button key={state} variant="tonal" size="small" onPress={() => setName(state)}>
            {state}
          </Button>
        ))}
      </Case>
    </>
  );
}
