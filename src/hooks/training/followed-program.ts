import { useSyncExternalStore } from "react";
import { readActiveProgramId, writeActiveProgramId } from "@/data/device/training-choices";
import { emitAppEvent, onAppEvent } from "@/platform/events";

const CHANGED = "korvane:followed-program";

/** Trains with another program from now on. */
export function followProgram(programId: string): void {
  writeActiveProgramId(programId);
  emitAppEvent(CHANGED);
}

const subscribe = (listener: () => void) => onAppEvent(CHANGED, listener);

/** The program that the client has switched to; null for whoever never did. */
export const useFollowedProgramId = (): string | null => useSyncExternalStore(subscribe, readActiveProgramId);
