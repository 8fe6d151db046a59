import { writeLocalDataOwner } from "@/data/device/data-owner";
import { putRecord } from "@/data/device/records";
import { createWorkoutLog, listWorkoutLogs } from "./workout-logs";

test("the latest workouts are those done last, also among ones that came from the server", async () => {
  writeLocalDataOwner("user-1");
  for (const [id, day] of [
    ["b", "02"],
    ["c", "09"],
    ["a", "05"],
  ] as const)
    await putRecord("workoutLog", id, { id, workoutDate: `2026-05-${day}T17:00:00.000Z` });
  await createWorkoutLog({ name: "here", workoutDate: "2026-05-07T17:00:00.000Z" });
  const { data } = await listWorkoutLogs({ limit: 3 });
  expect(data.map(({ id, name }) => name ?? id)).toEqual(["c", "here", "a"]);
});
