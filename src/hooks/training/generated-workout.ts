import { nutrition } from "@/data/server/endpoints/nutrition";
import { useWrite, type WriteOptions } from "../core/write";

/** Generates a workout from the user's wishes. The result isn't cached. */
export const useGenerateWorkout = (options?: WriteOptions<object>) =>
  useWrite({ write: (wishes: object) => nutrition.generateWorkout(wishes) }, options);
