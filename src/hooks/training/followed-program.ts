import { useSyncExternalStore } from "react";
import { idInList } from "@/data/device/programs/stable-ids";
import { readFollowedProgram, writeFollowedProgram } from "@/data/device/training-choices";
import type { Program } from "@/domain/training/records";
import type { FollowedProgram } from "@/domain/training/training-poster";
import { isObject } from "@/domain/values";
import { emitAppEvent, onAppEvent } from "@/platform/events";

const CHANGED = "korvane:followed-program";

/** Switches to another program. */
export function followProgram(choice: FollowedProgram): void {
  writeFollowedProgram(JSON.stringify(choice));
  emitAppEvent(CHANGED);
}

const subscribe = (listener: () => void) => onAppEvent(CHANGED, listener);

/** The program that the client has switched to, with the ids used in `listed`; null if they never switched. */
export function useFollowedProgram(listed: readonly Program[]): FollowedProgram | null {
  const stored = useSyncExternalStore(subscribe, readFollowedProgram);
  try {
    const choice: unknown = JSON.parse(stored ?? "null");
    if (!isObject(choice) || !Array.isArray(choice.amongIds)) return null;
    const { programId, amongIds } = choice as unknown as FollowedProgram;
    return { programId: idInList(listed, programId), amongIds: amongIds.map((id) => idInList(listed, id)) };
  } catch {
    return null;
  }
}
