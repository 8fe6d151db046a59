import { buildMusculatureStatus, recoveryGroup } from "./muscle-groups";

test.each([
  [" Quads ", "upper legs"],
  ["Upper Legs", "upper legs"],
  ["cardio", "cardio"],
  ["traps", "back"],
  ["pectorals", null],
  [5, null],
])("%p belongs to %p", (name, group) => {
  expect(recoveryGroup(name)).toBe(group);
});

const OLD = "2026-03-01T10:00:00.000Z";
const NEW = "2026-03-05T17:30:00.000Z";

test("the newest workout of a muscle counts, by its own name and by its group", () => {
  const status = buildMusculatureStatus([
    { workoutDate: OLD, exercises: [{ bodyPart: "chest", secondaryMuscles: ["triceps"] }] },
    {
      workoutDate: NEW,
      exercises: [{ bodyPart: "Upper Legs", secondaryMuscles: ["hamstrings"] }, { bodyPart: "chest" }],
    },
    { workoutDate: "someday", exercises: [{ bodyPart: "neck" }] },
    { workoutDate: NEW, exercises: null },
  ]);
  expect(status).toEqual({
    lastTrained: { "Upper Legs": NEW, "upper legs": NEW, chest: NEW, "upper arms": OLD },
    lastTrainedPrimary: { "upper legs": NEW, chest: NEW },
    lastTrainedSecondary: { "upper legs": NEW, "upper arms": OLD },
  });
});

test("a bare date is that day on this device", () => {
  const status = buildMusculatureStatus([{ workoutDate: "2026-03-05", exercises: [{ bodyPart: "glutes" }] }]);
  expect(new Date(status.lastTrained.glutes ?? "")).toEqual(new Date(2026, 2, 5));
  expect(buildMusculatureStatus(null).lastTrained).toEqual({});
});
