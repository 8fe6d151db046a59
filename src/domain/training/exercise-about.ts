import { type LocalizedText, type Translate, textKeyFrom, tField } from "@/i18n/translate";
import { type ExerciseMuscleGroup, localizedGuideContent, muscleGroupOf } from "./exercise-guide";
import { bodyPartLabel, translatedFilterLabel } from "./exercise-taxonomy";
import type { Exercise } from "./records";

// The texts and muscles on an exercise's own page.

/** How the exercise is done, step by step. A guide in one piece gives a step for each sentence. */
export function guideStepsOf({ instructions, description }: Exercise, language: string): string[] {
  const guide = localizedGuideContent(instructions, language);
  if (guide.steps.length > 0) return guide.steps;
  const text = guide.text || localizedGuideContent(description, language).text;
  return text
    .split(/(?<=\.)\s+/)
    .map((sentence) => sentence.trim())
    .filter(Boolean);
}

function muscleName(t: Translate, muscle: LocalizedText, language: string): string {
  if (typeof muscle !== "string" || muscle.trim() === "") return tField(muscle, language);
  return translatedFilterLabel(t, textKeyFrom(`exercises.muscles.${muscle}`), bodyPartLabel(t, muscle));
}

/** The names of the primary body part and of the secondary muscles. */
export function muscleNamesOf({ bodyPart, secondaryMuscles }: Exercise, t: Translate, language: string) {
  // Old records store the muscles as one text.
  const others: unknown = secondaryMuscles;
  const helping = Array.isArray(others)
    ? others.map((muscle) => muscleName(t, muscle, language))
    : typeof others === "string"
      ? [others]
      : [];
  return {
    primary: bodyPart ? bodyPartLabel(t, bodyPart) : null,
    secondary: helping.filter((name) => name.trim() !== ""),
  };
}

export type TrainedMuscles = Partial<Record<ExerciseMuscleGroup, { bucket: "fatigued" | "moderate" }>>;

/** The groups on the muscle map, in the colours that recovery gives them: red for the main one, amber for others. */
export function trainedMusclesOf({ bodyPart, target, secondaryMuscles }: Exercise): TrainedMuscles {
  const muscles: TrainedMuscles = {};
  for (const muscle of Array.isArray(secondaryMuscles) ? secondaryMuscles : []) {
    const group = muscleGroupOf(muscle);
    if (group) muscles[group] = { bucket: "moderate" };
  }
  const main = muscleGroupOf(bodyPart) ?? muscleGroupOf(target);
  if (main) muscles[main] = { bucket: "fatigued" };
  return muscles;
}
