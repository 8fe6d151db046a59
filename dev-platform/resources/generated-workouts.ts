import { z } from "zod";
import { isHomeFriendlyExercise } from "@/domain/training/exercise-taxonomy";
import { bodyOf, type Platform, signedIn, wrapped } from "../app";
import { count, text } from "../shapes";
import { exerciseSummary, exercisesOf } from "../training";

const wishes = z.object({
  bodyParts: z.array(text).min(1),
  equipment: z.array(text).optional(),
  atHome: z.boolean().optional(),
  count: count.min(1).max(20).default(7),
  setsPerExercise: count.min(1).default(3),
});

/** Generates workouts: exercises of each wanted body part in turn, and always the same for the same request. */
export function registerGeneratedWorkouts({ api, store }: Platform): void {
  const exercises = exercisesOf(store);
  const picks = store.table<{ id: string; exerciseIds: string[] }>("generatedWorkouts");

  const pick = ({ bodyParts, equipment, atHome, count: wanted }: z.output<typeof wishes>): string[] => {
    const fitting = exercises.filter((exercise) => !atHome || isHomeFriendlyExercise(exercise, equipment));
    const byPart = bodyParts.map((part) => fitting.filter(({ bodyPart }) => bodyPart === part));
    const inTurn = Array.from({ length: wanted }, (_, round) => byPart.flatMap((part) => part[round] ?? []));
    return inTurn
      .flat()
      .slice(0, wanted)
      .map(({ id }) => id);
  };

  api.post("/ai/generate-workout", async (c) => {
    signedIn(c);
    const wished = await bodyOf(c, wishes);
    const id = JSON.stringify(wished);
    const known = picks.get(id);
    const { exerciseIds } = known ?? picks.put({ id, exerciseIds: pick(wished) });
    return c.json(
      wrapped({
        exercises: exerciseIds.flatMap((exerciseId) => exerciseSummary(exercises.get(exerciseId)) ?? []),
        setsPerExercise: wished.setsPerExercise,
        fromCache: known !== undefined,
      }),
    );
  });
}
