import type { RecoveryGroup } from "../day/muscle-groups";

// Reads an exercise's muscles and guide, which the library stores in several forms.

export type ExerciseMuscleGroup = Exclude<RecoveryGroup, "cardio">;

// The muscle map of one exercise. The recovery groups of a whole workout sort some muscles differently.
const MUSCLES: Record<ExerciseMuscleGroup, readonly string[]> = {
  neck: [],
  back: ["traps", "trapezius", "lats", "latissimus dorsi", "rhomboids", "lower back", "upper back", "spine"],
  shoulders: ["delts", "deltoids", "rear deltoids", "rotator cuff"],
  chest: ["pectorals", "upper chest", "serratus anterior"],
  "upper arms": ["biceps", "triceps", "brachialis"],
  "lower arms": ["forearms", "wrists", "wrist", "wrist flexors", "wrist extensors", "grip"],
  waist: ["abs", "abdominals", "obliques", "core", "lower abs", "hip flexors"],
  "upper legs": [
    "quads",
    "quadriceps",
    "hamstrings",
    "glutes",
    "adductors",
    "abductors",
    "inner thighs",
    "groin",
  ],
  "lower legs": ["calves", "soleus", "shins", "ankles", "feet"],
};

const GROUP_OF = new Map<string, ExerciseMuscleGroup>(
  (Object.keys(MUSCLES) as ExerciseMuscleGroup[]).flatMap((group) =>
    [group, ...MUSCLES[group]].map((name) => [name, group] as const),
  ),
);

/** The group that the muscle map colours for a muscle or body part; null for a name that it doesn't show. */
export const muscleGroupOf = (name: unknown): ExerciseMuscleGroup | null =>
  typeof name === "string" ? (GROUP_OF.get(name.trim().toLowerCase()) ?? null) : null;

/** A guide is one text or a list of steps, never both. */
export interface GuideContent {
  text: string;
  steps: string[];
}

const isGiven = (value: unknown) => value !== null && value !== undefined;

function guideOf(value: unknown): GuideContent {
  if (typeof value === "string") return { text: value.trim(), steps: [] };
  const steps = Array.isArray(value) ? value.map((step) => String(step || "").trim()).filter(Boolean) : [];
  return { text: "", steps };
}

/** A guide in the given language. The library stores it as text, as steps, or as either of them by language. */
export function localizedGuideContent(value: unknown, language: string): GuideContent {
  if (typeof value !== "object" || value === null || Array.isArray(value)) return guideOf(value);
  const byLanguage = value as Record<string, unknown>;
  const entry =
    [byLanguage[language], byLanguage.en].find(isGiven) ?? Object.values(byLanguage).find(Boolean);
  return guideOf(entry);
}
