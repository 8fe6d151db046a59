import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { serially } from "../../serially";
import type { OwnedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import type { ProgramOrRoutine } from "./edits";
import { rememberProgramDeletion } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";
import { noteIdChange } from "./stable-ids";

// After a push, the mirror takes over the server's ids.

const exerciseIn = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;

/** Maps the local ids of a day's rows and sets to their server ids. */
function newIdsIn(sentDay: DeviceRoutine, serverDay: Routine | null): Map<string, string> {
  const ids = new Map<string, string>();
  const pair = ({ id }: { id?: string }, onServer: { id?: string } | undefined) => {
    if (id && onServer?.id) ids.set(id, onServer.id);
  };
  const unpairedRows = recordsIn(serverDay?.exercises);
  for (const [index, row] of recordsIn(sentDay.exercises).filter(exerciseIn).entries()) {
    const place = Number(row.order ?? index);
    const at = unpairedRows.findIndex(
      (serverRow) => exerciseIn(serverRow) === exerciseIn(row) && Number(serverRow.order) === place,
    );
    // A day may contain an exercise twice.
    const [serverRow] = at < 0 ? [] : unpairedRows.splice(at, 1);
    pair(row, serverRow);
    for (const [turn, set] of recordsIn(row.setRows).entries())
      pair(
        set,
        recordsIn(serverRow?.setRows).find(
          ({ setNumber }) => Number(setNumber) === Number(set.setNumber ?? turn + 1),
        ),
      );
  }
  return ids;
}

/** Whether rows or sets of equal content were swapped here. Only their ids show it. */
export function haveRowsMoved(day: DeviceRoutine, serverDay: Routine): boolean {
  const ids = newIdsIn(day, serverDay);
  const serverIds = new Set(ids.values());
  return [...ids].some(([id, serverId]) => id !== serverId && serverIds.has(id));
}

/**
 * The server gives all rows of a day new ids on every push. The mirror takes them over; open screens follow by
 * `noteIdChange`.
 */
export async function adoptRowIds(
  job: OwnedJob,
  sentDay: DeviceRoutine,
  serverDay: Routine | null,
): Promise<void> {
  const ids = newIdsIn(sentDay, serverDay);
  const withNewId = <Item extends { id?: string }>(item: Item): Item => ({
    ...item,
    id: ids.get(item.id ?? "") ?? item.id,
  });
  await serially(`routine ${sentDay.id}`, async () => {
    // It may have been edited meanwhile.
    const day = await job.get<DeviceRoutine>("routine", sentDay.id);
    const exercises = recordsIn(day?.exercises).map((row) => ({
      ...withNewId(row),
      ...(row.setRows && { setRows: row.setRows.map(withNewId) }),
    }));
    if (day) await job.put("routine", sentDay.id, { ...day, exercises });
    for (const [before, now] of ids) noteIdChange(before, now);
  });
}

/** Server ids by local id. */
type ServerIds = ReadonlyMap<string, string>;

/**
 * Gives uploaded records that were created here their server ids: from now on they are part of the mirror like any
 * other. Open screens follow. Edits made during the push stay unsent.
 */
export async function adoptServerIds(job: OwnedJob, programIds: ServerIds, dayIds: ServerIds): Promise<void> {
  const withNewIds = <Item extends ProgramOrRoutine>(records: readonly Item[], ids: ServerIds) =>
    records.map((record): [string, Item] => {
      const id = ids.get(record.id);
      const changes = { id, local: undefined, serverId: undefined, listedBefore: undefined };
      return [id ?? record.id, { ...record, ...(id && changes) }];
    });
  const replaceIds = async () => {
    const programs = (await job.list<DeviceProgram>("program")).filter(({ id }) => programIds.has(id));
    const days = (await job.list<DeviceRoutine>("routine"))
      .filter(({ id, programId }) => dayIds.has(id) || programIds.has(programId ?? ""))
      .map((day) => {
        const programId = programIds.get(day.programId ?? "") ?? day.programId;
        return { ...day, programId, pulledProgramId: programId };
      });
    await job.putAll("program", withNewIds(programs, programIds));
    await job.putAll("routine", withNewIds(days, dayIds));
    job.check();
    const storedIds = new Set([...programs, ...days].map(({ id }) => id));
    for (const [kind, ids] of [["program", programIds] as const, ["routine", dayIds] as const])
      for (const [id, serverId] of ids) {
        keepTrainingChoice(id, serverId);
        // It was deleted here during the push.
        if (!storedIds.has(id)) rememberProgramDeletion(kind, serverId);
      }
    await job.removeAll("routine", [...dayIds.keys()]);
    await job.removeAll("program", [...programIds.keys()]);
  };
  const keys = [
    ...[...programIds.keys()].map((id) => `program ${id}`),
    ...[...dayIds.keys()].map((id) => `routine ${id}`),
  ];
  await keys.reduceRight<() => Promise<void>>((next, key) => () => serially(key, next), replaceIds)();
}
