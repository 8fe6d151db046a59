import { recordsIn } from "@/domain/training/lists";
import type { Routine, RoutineExercise } from "@/domain/training/records";
import { serially } from "@/platform/serially";
import type { OwnedJob } from "../owned-job";
import { keepTrainingChoice } from "../training-choices";
import type { Synced } from "./edits";
import { noteNewId } from "./first-ids";
import { rememberProgramDeletion } from "./mirror";
import type { DeviceProgram, DeviceRoutine } from "./server-programs";

// What was sent has the server's ids from then on, in the copy, too.

const exerciseIn = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;

/** The ids that the server has given to the rows of a day and their sets, by those that they have here. */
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
 * The server gives all rows of a day new ids whenever they are sent. The copy takes them over, and whoever has one open
 * goes on with it.
 */
export async function takeRowIds(job: OwnedJob, sent: DeviceRoutine, there: Routine | null): Promise<void> {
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
    for (const [before, now] of ids) noteNewId(before, now);
  });
}

/** Ids on the server, by those that the same records have here. */
type ServerIds = ReadonlyMap<string, string>;

/**
 * What was made here is the copy of the server's record from now on, and whoever has it open goes on with that one. What was
 * edited in it during the push stays unsent.
 */
export async function takeServerIds(job: OwnedJob, programIds: ServerIds, dayIds: ServerIds): Promise<void> {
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
