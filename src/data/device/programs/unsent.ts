import { listRecords } from "../records";
import { isLocalStorageMode } from "../storage-mode";
import { arrivedAs, isTouched, type Kind, type Synced } from "./edits";
import { hasUnsyncedProgramChanges, listProgramDeletions } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";

const isUnsent = (kind: Kind, record: Synced): boolean =>
  record.local ? !arrivedAs(kind, record) : isTouched(record);

/**
 * How many programs were changed here without the server knowing, however much was changed in each. A workout that stands
 * for itself counts like one. Whose data are on this phone alone has nothing to send.
 */
export async function countUnsentPrograms(): Promise<number> {
  if (isLocalStorageMode() || !hasUnsyncedProgramChanges()) return 0;
  const programs = await listRecords<DeviceProgram>("program");
  const routines = await listRecords<DeviceRoutine>("routine");
  const changed = [
    ...programs.filter((one) => one.isOrderDue || isUnsent("program", one)).map(({ id }) => id),
    // The days of a deleted program have none any more.
    ...routines
      .filter((one) => isUnsent("routine", one))
      .map(({ id, programId, pulledProgramId }) => programId ?? pulledProgramId ?? id),
    ...listProgramDeletions().map(({ id, programId }) => programId ?? id),
  ];
  return new Set(changed).size;
}
