import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { getLocalDataOwner } from "./data-owner";
import { noteIdChange } from "./programs/stable-ids";

// The program or routine that a client trains with, and the day chosen in it. Stored only here, so each account keeps
// its own while another one uses the phone.

const dayKey = () => `korvane.activeTrainingDay.${getLocalDataOwner()}`;
const planKey = () => `korvane.activeTrainingPlan.${getLocalDataOwner()}`;
const programKey = () => `korvane.activeTrainingProgram.${getLocalDataOwner()}`;

function readDays(): Record<string, unknown> {
  try {
    const days: unknown = JSON.parse(readDeviceItem(dayKey()) ?? "{}");
    return typeof days === "object" && days !== null ? { ...days } : {};
  } catch {
    return {};
  }
}

/** The day last chosen in a routine; null when none was. */
export function readActiveTrainingDay(routineId: string | null | undefined): number | null {
  const day = routineId ? readDays()[routineId] : null;
  return typeof day === "number" ? day : null;
}

export function writeActiveTrainingDay(routineId: string | null | undefined, day: number | null): void {
  if (routineId && day !== null)
    writeDeviceItem(dayKey(), JSON.stringify({ ...readDays(), [routineId]: day }));
}

export const readActiveTrainingPlanId = (): string | null => readDeviceItem(planKey()) || null;

export function writeActiveTrainingPlanId(routineId: string | null | undefined): void {
  if (routineId) writeDeviceItem(planKey(), routineId);
}

export const readFollowedProgram = (): string | null => readDeviceItem(programKey()) || null;

export function writeFollowedProgram(choice: string): void {
  writeDeviceItem(programKey(), choice);
}

/** Replaces the id of a program or routine created here by its server id, in the stored choices and on open screens. */
export function keepTrainingChoice(madeHere: string, onServer: string): void {
  noteIdChange(madeHere, onServer);
  for (const key of [dayKey(), programKey()]) {
    const choice = readDeviceItem(key);
    const changed = choice?.replaceAll(JSON.stringify(madeHere), JSON.stringify(onServer));
    if (changed && changed !== choice) writeDeviceItem(key, changed);
  }
  if (readActiveTrainingPlanId() === madeHere) writeActiveTrainingPlanId(onServer);
}

// Ready for use: no screen needs it yet.
/** Not for a sign-out: the choices stay for the next sign-in. */
export function clearActiveTrainingPreferences(): void {
  for (const key of [dayKey(), planKey(), programKey()]) writeDeviceItem(key, null);
}
