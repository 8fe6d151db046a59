import { nutrition } from "@/data/server/endpoints/nutrition";
import { useWrite, type WriteOptions } from "../core/write";

/** Has a workout put together from wishes; the answer goes to the caller alone. */
export const useGenerateWorkout = (options?: WriteOptions<object>) =>
  useWrite({ write: (wishes: object) => nutrition.generateWorkout(wishes) }, options);
