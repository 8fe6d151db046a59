import { haveSameEntries } from "@/domain/entered";
import { localizedName } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine, RoutineExercise } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { changedAt } from "../edit-times";
import type { OwnedJob } from "../owned-job";
import { contentIn, isNew, type Kind, type ProgramOrRoutine, saveSyncFields } from "./edits";
import {
  type DeviceProgram,
  type DeviceRoutine,
  listMadePrograms,
  listMadeRoutines,
  oldestFirst,
  recordOrNull,
  sortRoutines,
} from "./server-programs";

// Deduplicates programs that another phone has already uploaded from the same backup. Local ids differ between phones,
// so records are matched by content, even if that upload was interrupted or edited since.

type IsSame = (day: DeviceRoutine, serverDay: DeviceRoutine) => boolean;

const isAlike: IsSame = (day, serverDay) =>
  haveSameEntries("routine", { ...day, programId: null }, { ...serverDay, programId: null });

const nameOf = ({ title, name }: Program & Routine): string => localizedName(title ?? name);
const isNamesake = (record: ProgramOrRoutine, serverRecord: ProgramOrRoutine): boolean =>
  nameOf(record) === nameOf(serverRecord);

const exerciseIdOf = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;
const exerciseIds = (routine: Routine) => recordsIn(routine.exercises).map(exerciseIdOf);

/** The server's day is a subset of the one here, perhaps still without exercises. */
const isPart: IsSame = (day, serverDay) => {
  const serverExerciseIds = exerciseIds(serverDay);
  const exercises = recordsIn(day.exercises).filter((row) => serverExerciseIds.includes(exerciseIdOf(row)));
  return serverExerciseIds.length === 0 || isAlike({ ...day, exercises }, serverDay);
};

/** Exercises were added to it, or taken out. */
const isContinued: IsSame = (day, serverDay) => {
  const serverExerciseIds = exerciseIds(serverDay);
  return (
    isNamesake(day, serverDay) &&
    (isPart(day, serverDay) || exerciseIds(day).every((id) => serverExerciseIds.includes(id)))
  );
};

const MINUTE_MS = 60_000;

/** The server's day is an older or incomplete upload, not edited since. */
const isBehind: IsSame = (day, serverDay) => {
  const isAsSent = changedAt(serverDay) - changedAt({ updatedAt: serverDay.createdAt }) < MINUTE_MS;
  return (isAsSent || exerciseIds(serverDay).length === 0) && isPart(day, serverDay);
};

type Pair = readonly [day: DeviceRoutine, serverDay: DeviceRoutine];

/** Matches days here with days on the server, by the strictest criterion first. */
function pairsOf(
  days: readonly DeviceRoutine[],
  serverDays: readonly DeviceRoutine[],
  criteria: IsSame[],
): Pair[] {
  const pairs = new Map<DeviceRoutine, DeviceRoutine>();
  for (const isSame of criteria)
    for (const day of days) {
      const taken = [...pairs.values()];
      const match = pairs.has(day)
        ? null
        : serverDays.find((serverDay) => !taken.includes(serverDay) && isSame(day, serverDay));
      if (match) pairs.set(day, match);
    }
  return [...pairs];
}

type WholeProgram = readonly [program: DeviceProgram, days: readonly DeviceRoutine[]];

const LIKELY = [isAlike, isContinued];

/** The server has an identical program. */
const isWhole = ([program, days]: WholeProgram, [serverProgram, serverDays]: WholeProgram): boolean =>
  haveSameEntries("program", program, serverProgram) &&
  days.length === serverDays.length &&
  pairsOf(days, serverDays, [isAlike]).length === days.length;

/** The server has the program incomplete, or edited since. */
const isSame = ([program, days]: WholeProgram, [serverProgram, serverDays]: WholeProgram): boolean => {
  // A server program that is older than `program` is no upload of it. It was deleted here, and a match would bring back
  // its other days.
  if (serverProgram.createdAt && program.createdAt && serverProgram.createdAt < program.createdAt)
    return false;
  const hasAlike = pairsOf(days, serverDays, [isAlike]).some(([day]) => exerciseIds(day).length > 0);
  const likely = pairsOf(days, serverDays, LIKELY).length;
  if (!isNamesake(program, serverProgram)) return hasAlike && likely === days.length;
  return hasAlike || likely === days.length || likely === serverDays.length;
};

/** Stores the server id of each match on the local program and its days. Duplicates on this phone stay separate. */
export async function matchEarlierUploads(job: OwnedJob): Promise<void> {
  const allPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const allRoutines = sortRoutines(await job.list<DeviceRoutine>("routine"));
  const taken = new Set([...allPrograms, ...allRoutines].map(({ id, serverId }) => serverId ?? id));
  const isLeft = ({ id }: ProgramOrRoutine) => !taken.has(id);

  const match = async (kind: Kind, record: ProgramOrRoutine, serverRecord: ProgramOrRoutine) => {
    taken.add(serverRecord.id);
    const isUnedited = haveSameEntries(
      kind,
      { ...record, programId: null },
      { ...serverRecord, programId: null },
    );
    const isKnown =
      isUnedited || (kind === "routine" && isBehind(record as DeviceRoutine, serverRecord as DeviceRoutine));
    // Without a snapshot, the later version wins.
    const pulled = isKnown ? contentIn(kind, serverRecord) : undefined;
    await saveSyncFields(job, kind, record.id, { serverId: serverRecord.id, pulled, pulledAt: undefined });
  };
  /** Fetches the routines one by one: a list may omit their exercises. */
  const readWhole = async (listed: readonly { id?: string }[]) => {
    const whole: DeviceRoutine[] = [];
    for (const { id } of listed) {
      const routine = id ? await recordOrNull(routines.get(id, job.options)) : null;
      if (routine) whole.push(routine);
    }
    return sortRoutines(whole);
  };
  const readProgram = async (id: string): Promise<WholeProgram | null> => {
    const program = await recordOrNull(programs.get(id, job.options));
    return program && [program, await readWhole(program.routines ?? [])];
  };
  const matchDays = async (
    days: readonly DeviceRoutine[],
    serverDays: readonly DeviceRoutine[],
    criteria: IsSame[],
  ) => {
    for (const [day, serverDay] of pairsOf(days.filter(isNew), serverDays.filter(isLeft), criteria))
      await match("routine", day, serverDay);
  };
  const daysOf = ({ id }: DeviceProgram) => allRoutines.filter(({ programId }) => programId === id);

  const newPrograms = new Set(allPrograms.filter(isNew));
  const listedPrograms = newPrograms.size > 0 ? await listMadePrograms(job.options) : [];
  const serverPrograms: WholeProgram[] = [];
  for (const { id } of listedPrograms.filter(isLeft)) {
    const program = await readProgram(id);
    if (program) serverPrograms.push(program);
  }
  for (const isUpload of [isWhole, isSame])
    for (const program of newPrograms) {
      const found = serverPrograms.find(
        (serverProgram) => isLeft(serverProgram[0]) && isUpload([program, daysOf(program)], serverProgram),
      );
      if (!found) continue;
      const [serverProgram, serverDays] = found;
      // The program last: after an interruption all of it is matched again.
      await matchDays(daysOf(program), serverDays, [...LIKELY, isNamesake]);
      await match("program", program, serverProgram);
      newPrograms.delete(program);
    }
  // If this phone has uploaded only some days, another one may have uploaded the rest.
  for (const program of allPrograms) {
    const isBegun = program.local && program.serverId && daysOf(program).some(isNew);
    const found = isBegun ? await readProgram(program.serverId ?? "") : null;
    if (found) await matchDays(daysOf(program), found[1], LIKELY);
  }

  const workouts = allRoutines.filter((routine) => isNew(routine) && !routine.programId);
  const listedWorkouts = workouts.length > 0 ? await listMadeRoutines(job.options) : [];
  const namesakes = listedWorkouts.filter(
    (serverWorkout) =>
      !serverWorkout.programId &&
      isLeft(serverWorkout) &&
      workouts.some((workout) => isNamesake(workout, serverWorkout)),
  );
  await matchDays(workouts, await readWhole(namesakes), LIKELY);
}
