import { listRecords } from "../records";
import { isLocalStorageMode } from "../storage-mode";
import { isTouched, type Kind, type ProgramOrRoutine, uploadedIdOf } from "./edits";
import { hasUnsyncedProgramChanges, listProgramDeletions } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";

const isUnsent = (kind: Kind, record: ProgramOrRoutine): boolean =>
  record.local ? !uploadedIdOf(kind, record) : isTouched(record);

/**
 * Counts programs with unsynced changes; a standalone workout counts as one. In device-only mode nothing has to be
 * sent.
 */
export async function countUnsentPrograms(): Promise<number> {
  if (isLocalStorageMode() || !hasUnsyncedProgramChanges()) return 0;
  const programs = await listRecords<DeviceProgram>("program");
  const routines = await listRecords<DeviceRoutine>("routine");
  const changed = [
    ...programs.filter((program) => program.isOrderDue || isUnsent("program", program)).map(({ id }) => id),
    // The days of a deleted program have lost their `programId`.
    ...routines
      .filter((routine) => isUnsent("routine", routine))
      .map(({ id, programId, pulledProgramId }) => programId ?? pulledProgramId ?? id),
    ...listProgramDeletions().map(({ id, programId }) => programId ?? id),
  ];
  return new Set(changed).size;
}
