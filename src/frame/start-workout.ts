import type { Routine } from "@/domain/training/records";
import { createValueStore } from "@/platform/value-store";

/** A request to start a workout, which waits until there is a shell that can open the session. */
export interface StartWorkoutRequest {
  routine: Routine | null;
  /** From 0 for Monday; null leaves the choice to the routine. */
  dayIndex: number | null;
}

const request = createValueStore<StartWorkoutRequest | null>(null);

export const requestStartWorkout = (routine?: Routine | null, dayIndex: number | null = null): void =>
  request.set({ routine: routine ?? null, dayIndex });

export function clearStartWorkoutRequest(): void {
  if (request.get()) request.set(null);
}

export const useStartWorkoutRequest = (): StartWorkoutRequest | null => request.useValue();
