import { useSyncExternalStore } from "react";
import { idAmong } from "@/data/device/programs/first-ids";
import { readFollowedProgram, writeFollowedProgram } from "@/data/device/training-choices";
import type { Program } from "@/domain/training/records";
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

/** The program that the client has switched to, by the ids of the list; null for whoever never did. */
export function useFollowedProgram(listed: readonly Program[]): FollowedProgram | null {
  const stored = useSyncExternalStore(subscribe, readFollowedProgram);
  try {
    const choice: unknown = JSON.parse(stored ?? "null");
    if (!isObject(choice) || !Array.isArray(choice.amongIds)) return null;
    const { programId, amongIds } = choice as unknown as FollowedProgram;
    return { programId: idAmong(listed, programId), amongIds: amongIds.map((id) => idAmong(listed, id)) };
  } catch {
    return null;
  }
}
