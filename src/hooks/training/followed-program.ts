import { useSyncExternalStore } from "react";
import { readFollowedProgram, writeFollowedProgram } from "@/data/device/training-choices";
import type { FollowedProgram } from "@/domain/training/training-poster";
import { isObject } from "@/domain/values";
import { emitAppEvent, onAppEvent } from "@/platform/events";

const CHANGED = "korvane:followed-program";

/** Trains with another program from now on. */
export function followProgram(choice: FollowedProgram): void {
  writeFollowedProgram(JSON.stringify(choice));
  emitAppEvent(CHANGED);
}

const subscribe = (listener: () => void) => onAppEvent(CHANGED, listener);

/** The program that the client has switched to; null for whoever never did. */
export function useFollowedProgram(): FollowedProgram | null {
  const stored = useSyncExternalStore(subscribe, readFollowedProgram);
  try {
    const choice: unknown = JSON.parse(stored ?? "null");
    return isObject(choice) && Array.isArray(choice.amongIds) ? (choice as unknown as FollowedProgram) : null;
  } catch {
    return null;
  }
}
