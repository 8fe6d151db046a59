import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { serially } from "@/platform/serially";
import type { OwnedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import type { Synced } from "./edits";
import { rememberProgramDeletion } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";
import { noteIdChange } from "./stable-ids";

// After a push, the copy takes over the server's ids.

const exerciseIn = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;

/** Maps the local ids of a day's rows and sets to their server ids. */
function newIdsIn(here: DeviceRoutine, there: Routine | null): Map<string, string> {
  const ids = new Map<string, string>();
  const pair = ({ id }: { id?: string }, now: { id?: string } | undefined) => {
    if (id && now?.id) ids.set(id, now.id);
  };
  const left = recordsIn(there?.exercises);
  for (const [index, row] of recordsIn(here.exercises).filter(exerciseIn).entries()) {
    const place = Number(row.order ?? index);
    const at = left.findIndex((one) => exerciseIn(one) === exerciseIn(row) && Number(one.order) === place);
    // An exercise may stand there twice.
    const [now] = at < 0 ? [] : left.splice(at, 1);
    pair(row, now);
    for (const [turn, set] of recordsIn(row.setRows).entries())
      pair(
        set,
        recordsIn(now?.setRows).find(
          ({ setNumber }) => Number(setNumber) === Number(set.setNumber ?? turn + 1),
        ),
      );
  }
  return ids;
}

/**
 * The server gives all rows of a day new ids on every push. The copy takes them over; open screens follow by
 * `noteIdChange`.
 */
export async function adoptRowIds(job: OwnedJob, sent: DeviceRoutine, there: Routine | null): Promise<void> {
  const ids = newIdsIn(sent, there);
  const named = <Item extends { id?: string }>(one: Item): Item => ({
    ...one,
    id: ids.get(one.id ?? "") ?? one.id,
  });
  await serially(`routine ${sent.id}`, async () => {
    // It may have been edited meanwhile.
    const day = await job.get<DeviceRoutine>("routine", sent.id);
    const exercises = recordsIn(day?.exercises).map((row) => ({
      ...named(row),
      ...(row.setRows && { setRows: row.setRows.map(named) }),
    }));
    if (day) await job.put("routine", sent.id, { ...day, exercises });
    for (const [before, now] of ids) noteIdChange(before, now);
  });
}

/** Server ids by local id. */
type ServerIds = ReadonlyMap<string, string>;

/**
 * Turns records created here into copies of the server's, under its ids; open screens follow. Edits made during the
 * push stay unsent.
 */
export async function adoptServerIds(job: OwnedJob, programIds: ServerIds, dayIds: ServerIds): Promise<void> {
  const asCopies = <Item extends Synced>(records: readonly Item[], ids: ServerIds) =>
    records.map((record): [string, Item] => {
      const id = ids.get(record.id);
      const copied = { id, local: undefined, serverId: undefined, listedBefore: undefined };
      return [id ?? record.id, { ...record, ...(id && copied) }];
    });
  const take = async () => {
    const programs = (await job.list<DeviceProgram>("program")).filter(({ id }) => programIds.has(id));
    const days = (await job.list<DeviceRoutine>("routine"))
      .filter(({ id, programId }) => dayIds.has(id) || programIds.has(programId ?? ""))
      .map((day) => {
        const programId = programIds.get(day.programId ?? "") ?? day.programId;
        return { ...day, programId, pulledProgramId: programId };
      });
    await job.putAll("program", asCopies(programs, programIds));
    await job.putAll("routine", asCopies(days, dayIds));
    job.check();
    const isHere = new Set([...programs, ...days].map(({ id }) => id));
    for (const [kind, ids] of [["program", programIds] as const, ["routine", dayIds] as const])
      for (const [id, serverId] of ids) {
        keepTrainingChoice(id, serverId);
        // It was deleted here during the push.
        if (!isHere.has(id)) rememberProgramDeletion(kind, serverId);
      }
    await job.removeAll("routine", [...dayIds.keys()]);
    await job.removeAll("program", [...programIds.keys()]);
  };
  const keys = [
    ...[...programIds.keys()].map((id) => `program ${id}`),
    ...[...dayIds.keys()].map((id) => `routine ${id}`),
  ];
  await keys.reduceRight<() => Promise<void>>((next, key) => () => serially(key, next), take)();
}
