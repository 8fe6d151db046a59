import type { MuscleStates } from "./MuscleShape";

/** A year of daily weights, for the workbench. */
export const YEAR: readonly number[] = Array.from(
  { length: 365 },
  (_, day) => 80 - day / 60 + Math.sin(day / 9) + Math.sin(day * 7) / 3,
);

/** The average of each value with the six before it. */
export const averageOf = (values: readonly number[]): number[] =>
  values.map((_, at) => {
    const week = values.slice(Math.max(0, at - 6), at + 1);
    return week.reduce((sum, value) => sum + value, 0) / week.length;
  });

export const TRAINED: MuscleStates = {
  chest: { bucket: "fatigued" },
  "upper arms": { bucket: "fatigued", isSecondary: true },
  back: { bucket: "moderate" },
  waist: { bucket: "moderate" },
  "upper legs": { bucket: "fresh" },
  neck: { bucket: "idle" },
};
