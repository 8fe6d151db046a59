import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
import { getLocalDataOwner } from "./data-owner";
import { noteNewId } from "./programs/first-ids";

// Which program or routine a client trains with, and on which of its days. Nobody else knows this, so it stays under its account
// while another one uses the phone.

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

/**
 * A program or routine that was made here gives way to the server's: whoever trains with it, or has it open, goes on with
 * that one.
 */
export function keepTrainingChoice(madeHere: string, onServer: string): void {
  noteNewId(madeHere, onServer);
  for (const key of [dayKey(), programKey()]) {
    const choice = readDeviceItem(key);
    const changed = choice?.replaceAll(JSON.stringify(madeHere), JSON.stringify(onServer));
    if (changed && changed !== choice) writeDeviceItem(key, changed);
  }
  if (readActiveTrainingPlanId() === madeHere) writeActiveTrainingPlanId(onServer);
}

// Nothing uses this yet.
/** Signing out leaves them: whoever comes back goes on with their plan. */
export function clearActiveTrainingPreferences(): void {
  for (const key of [dayKey(), planKey(), programKey()]) writeDeviceItem(key, null);
}
