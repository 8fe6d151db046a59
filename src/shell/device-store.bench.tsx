import { useState } from "react";
import { putRecord, setLocalDataOwner } from "@/data/device/records";
import { buildRecentDayKeys, toIsoDate } from "@/domain/dates";
import { deviceRepository as device } from "@/sync/on-device/repository";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { Case } from "@/ui/workbench/Case";

const DAYS = buildRecentDayKeys(1000).map(toIsoDate);
const ROWS = Array.from({ length: 12 }, (_, index) => index);
const food = {
  id: "food",
  quantity: 100,
  unit: "g",
  food: { name: { en: "Rice", de: "Reis" }, calories: 350 },
};
const exercise = {
  id: "squat",
  name: { en: "Squat" },
  bodyPart: "upper legs",
  gifUrl: "/exercises/videos/a.gif",
};
const setRows = [1, 2, 3].map((setNumber) => ({ setNumber, weight: 60, reps: 8, rir: null }));

const rowIds = (routine: number) => ROWS.map((row) => `row-${routine}-${row}`);

/** The phone of somebody who has kept everything on it for years. */
async function fill() {
  await setLocalDataOwner("bench");
  for (const day of DAYS) {
    const mealLogs = ["breakfast", "lunch", "dinner"].map((id) => ({
      id: `${day}-${id}`,
      foods: [food, food],
    }));
    await putRecord("dailyLog", day, {
      id: day,
      logDate: day,
      mealLogs,
      lifestyleMetrics: { waterLiters: 2 },
    });
  }
  for (let routine = 0; routine < 200; routine++) {
    const exercises = rowIds(routine).map((id, order) => ({
      ...{ id, order, exerciseId: "squat", exercise },
      setRows: setRows.map((set) => ({ ...set, id: `${id}-${set.setNumber}` })),
    }));
    await putRecord("routine", `routine-${routine}`, { id: `routine-${routine}`, name: "Legs", exercises });
  }
  for (const day of DAYS.slice(0, 500)) {
    const exercises = ROWS.slice(0, 6).map((id) => ({ id, exercise, setData: setRows }));
    await putRecord("workoutLog", day, { id: day, workoutDate: day, status: "completed", exercises });
  }
}

// A different record each time, as in normal use.
const JOBS: Record<string, (turn: number) => Promise<unknown>> = {
  fill,
  "open a day": (turn) => device.getDailyLog({ date: DAYS[turn * 7] }),
  "change a set": (turn) => device.updateExerciseSet(`row-${turn * 7}-5`, `row-${turn * 7}-5-2`, { reps: 9 }),
  "move a row": (turn) => {
    const [first = "", ...others] = rowIds(turn * 7);
    return device.reorderRoutineExercises(`routine-${turn * 7}`, [...others, first]);
  },
};

/** Measures the most frequent operations of the device's record store. */
export default function DeviceStoreBench() {
  const [turn, setTurn] = useState(0);
  const [result, setResult] = useState("");
  const run = async (name: string) => {
    setResult("");
    const since = performance.now();
    await JOBS[name]?.(turn);
    setResult(`${name} took ${performance.now() - since}`);
    setTurn(turn + 1);
  };
  return (
    <Case name="a full store" className="gap-8">
      {Object.keys(JOBS).map((name) => (
        <Button key={name} onPress={() => run(name)}>
          {name}
        </Button>
      ))}
      <Text>{result}</Text>
    </Case>
  );
}
