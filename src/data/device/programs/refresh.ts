import { isOwnProgram } from "@/domain/training/training-poster";
import { isoNow } from "@/platform/clock";
import { serially } from "../../serially";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { ownedJob } from "../owned-job";
import { asSynced, isTouched, type Kind, matchesSnapshot, type ProgramOrRoutine } from "./edits";
import { hasUnsyncedProgramChanges } from "./mirror";
import { listPrograms, listRoutines, recordOrNull } from "./server-programs";

/**
 * Downloads the server's programs and routines into the mirror, and removes what the server no longer lists. Records
 * with unsynced edits, and those created here, stay as they are.
 */
export async function refreshProgramMirror(): Promise<void> {
  const job = ownedJob();
  const pulledAt = isoNow();
  const seen: Record<Kind, Set<string>> = { program: new Set(), routine: new Set() };
  // A day that was only reordered matches its snapshot, too. So the snapshot counts only if nothing is unsynced.
  const isToKeep = (kind: Kind, storedRecord: ProgramOrRoutine) =>
    isTouched(storedRecord) && (hasUnsyncedProgramChanges() || !matchesSnapshot(kind, storedRecord));

  // Records created here keep their local id until a push has ended. Stored under the server id, too, they would show
  // twice.
  const idsOfLocalRecords = [
    ...(await job.list<ProgramOrRoutine>("program")),
    ...(await job.list<ProgramOrRoutine>("routine")),
  ]
    .filter(({ local }) => local)
    .map(({ serverId }) => serverId);

  const store = (kind: Kind, serverRecord: ProgramOrRoutine) =>
    serially(`${kind} ${serverRecord.id}`, async () => {
      if (idsOfLocalRecords.includes(serverRecord.id)) return;
      seen[kind].add(serverRecord.id);
      const storedRecord = await job.get<ProgramOrRoutine>(kind, serverRecord.id);
      if (!storedRecord || !isToKeep(kind, storedRecord))
        await job.put(kind, serverRecord.id, asSynced(kind, serverRecord, pulledAt));
    });
  const storeRoutine = async (id: string, programId?: string) => {
    const routine = await recordOrNull(routines.get(id, job.options));
    if (!routine) return;
    const { program: _, supplements: __, nutrition: ___, ...kept } = routine;
    const belongsTo = programId ?? routine.programId ?? null;
    await store("routine", { ...kept, programId: belongsTo, pulledProgramId: belongsTo });
  };

  // Public programs of others aren't mirrored.
  const listed = (await listPrograms(job.options)).filter((program) => isOwnProgram(program, job.owner));
  const ownRoutines = (await listRoutines(job.options)).filter(({ createdById, assignedToId }) =>
    [createdById, assignedToId].includes(job.owner),
  );
  const programsOfRoutines = ownRoutines.flatMap(({ programId }) => programId ?? []);
  for (const id of new Set([...listed.map((program) => program.id), ...programsOfRoutines])) {
    const program = await recordOrNull(programs.get(id, job.options));
    if (!program) continue;
    const { routines: days, _count: _, ...kept } = program;
    await store("program", kept);
    for (const day of days ?? []) if (day.id) await storeRoutine(day.id, program.id);
  }
  for (const { id } of ownRoutines) if (!seen.routine.has(id)) await storeRoutine(id);

  for (const kind of ["program", "routine"] as const)
    for (const record of await job.list<ProgramOrRoutine>(kind))
      if (!record.local && !seen[kind].has(record.id) && !isToKeep(kind, record))
        await job.remove(kind, record.id);
}
