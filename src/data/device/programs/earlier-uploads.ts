import { haveSameEntries } from "@/domain/entered";
import { localizedName } from "@/domain/replies";
import { recordsIn } from "@/domain/training/lists";
import type { Program, Routine, RoutineExercise } from "@/domain/training/records";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import { changedAt } from "../edit-times";
import type { OwnedJob } from "../owned-job";
import { contentIn, type Kind, type Synced, saveSyncFields } from "./edits";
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

const isUnsent = ({ local, serverId }: Synced): boolean => Boolean(local) && !serverId;

type IsSame = (ours: DeviceRoutine, theirs: DeviceRoutine) => boolean;

const isAlike: IsSame = (ours, theirs) =>
  haveSameEntries("routine", { ...ours, programId: null }, { ...theirs, programId: null });

const nameOf = ({ title, name }: Program & Routine): string => localizedName(title ?? name);
const isNamesake = (ours: Synced, theirs: Synced): boolean => nameOf(ours) === nameOf(theirs);

const exerciseIdOf = ({ exerciseId, exercise }: RoutineExercise) => exerciseId || exercise?.id;
const exerciseIds = (routine: Routine) => recordsIn(routine.exercises).map(exerciseIdOf);

/** The server's day is a subset of ours, perhaps still without exercises. */
const isPart: IsSame = (ours, theirs) => {
  const there = exerciseIds(theirs);
  const exercises = recordsIn(ours.exercises).filter((row) => there.includes(exerciseIdOf(row)));
  return there.length === 0 || isAlike({ ...ours, exercises }, theirs);
};

/** Exercises were added to it, or taken out. */
const isContinued: IsSame = (ours, theirs) => {
  const there = exerciseIds(theirs);
  return (
    isNamesake(ours, theirs) && (isPart(ours, theirs) || exerciseIds(ours).every((id) => there.includes(id)))
  );
};

const MINUTE_MS = 60_000;

/** The server's day is an older or incomplete upload, not edited since. */
const isBehind: IsSame = (ours, theirs) => {
  const isAsSent = changedAt(theirs) - changedAt({ updatedAt: theirs.createdAt }) < MINUTE_MS;
  return (isAsSent || exerciseIds(theirs).length === 0) && isPart(ours, theirs);
};

type Pair = readonly [ours: DeviceRoutine, theirs: DeviceRoutine];

/** Matches days here with days on the server, by the strictest criterion first. */
function pairsOf(ours: readonly DeviceRoutine[], theirs: readonly DeviceRoutine[], signs: IsSame[]): Pair[] {
  const pairs = new Map<DeviceRoutine, DeviceRoutine>();
  for (const isSame of signs)
    for (const day of ours) {
      const taken = [...pairs.values()];
      const there = pairs.has(day) ? null : theirs.find((one) => !taken.includes(one) && isSame(day, one));
      if (there) pairs.set(day, there);
    }
  return [...pairs];
}

type WholeProgram = readonly [program: DeviceProgram, days: readonly DeviceRoutine[]];

const LIKELY = [isAlike, isContinued];

/** The server has an identical program. */
const isWhole = ([ours, days]: WholeProgram, [theirs, theirDays]: WholeProgram): boolean =>
  haveSameEntries("program", ours, theirs) &&
  days.length === theirDays.length &&
  pairsOf(days, theirDays, [isAlike]).length === days.length;

/** The server has the program incomplete, or edited since. */
const isSame = ([ours, days]: WholeProgram, [theirs, theirDays]: WholeProgram): boolean => {
  // One that the server had before ours was created is no upload of it. It was deleted here, and a match would bring
  // back its other days.
  if (theirs.createdAt && ours.createdAt && theirs.createdAt < ours.createdAt) return false;
  const hasAlike = pairsOf(days, theirDays, [isAlike]).some(([day]) => exerciseIds(day).length > 0);
  const likely = pairsOf(days, theirDays, LIKELY).length;
  if (!isNamesake(ours, theirs)) return hasAlike && likely === days.length;
  return hasAlike || likely === days.length || likely === theirDays.length;
};

/** Stores the server id of each match on the local program and its days. Duplicates on this phone stay separate. */
export async function matchEarlierUploads(job: OwnedJob): Promise<void> {
  const ownPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const ownRoutines = sortRoutines(await job.list<DeviceRoutine>("routine"));
  const taken = new Set([...ownPrograms, ...ownRoutines].map(({ id, serverId }) => serverId ?? id));
  const isLeft = ({ id }: Synced) => !taken.has(id);

  const take = async (kind: Kind, ours: Synced, theirs: Synced) => {
    taken.add(theirs.id);
    const isAsHere = haveSameEntries(kind, { ...ours, programId: null }, { ...theirs, programId: null });
    const isKnown =
      isAsHere || (kind === "routine" && isBehind(ours as DeviceRoutine, theirs as DeviceRoutine));
    // Without a snapshot, the later version wins.
    const pulled = isKnown ? contentIn(kind, theirs) : undefined;
    await saveSyncFields(job, kind, ours.id, { serverId: theirs.id, pulled, pulledAt: undefined });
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
  const takeDays = async (
    days: readonly DeviceRoutine[],
    theirs: readonly DeviceRoutine[],
    signs: IsSame[],
  ) => {
    for (const [day, there] of pairsOf(days.filter(isUnsent), theirs.filter(isLeft), signs))
      await take("routine", day, there);
  };
  const daysOf = ({ id }: DeviceProgram) => ownRoutines.filter(({ programId }) => programId === id);

  const newPrograms = new Set(ownPrograms.filter(isUnsent));
  const listedPrograms = newPrograms.size > 0 ? await listMadePrograms(job.options) : [];
  const there: WholeProgram[] = [];
  for (const { id } of listedPrograms.filter(isLeft)) {
    const program = await readProgram(id);
    if (program) there.push(program);
  }
  for (const isIt of [isWhole, isSame])
    for (const ours of newPrograms) {
      const theirs = there.find((one) => isLeft(one[0]) && isIt([ours, daysOf(ours)], one));
      if (!theirs) continue;
      // The program last: after an interruption all of it is matched again.
      await takeDays(daysOf(ours), theirs[1], [...LIKELY, isNamesake]);
      await take("program", ours, theirs[0]);
      newPrograms.delete(ours);
    }
  // If this phone has uploaded only some days, another one may have uploaded the rest.
  for (const ours of ownPrograms) {
    const isBegun = ours.local && ours.serverId && daysOf(ours).some(isUnsent);
    const theirs = isBegun ? await readProgram(ours.serverId ?? "") : null;
    if (theirs) await takeDays(daysOf(ours), theirs[1], LIKELY);
  }

  const workouts = ownRoutines.filter((routine) => isUnsent(routine) && !routine.programId);
  const listedWorkouts = workouts.length > 0 ? await listMadeRoutines(job.options) : [];
  const namesakes = listedWorkouts.filter(
    (theirs) => !theirs.programId && isLeft(theirs) && workouts.some((ours) => isNamesake(ours, theirs)),
  );
  await takeDays(workouts, await readWhole(namesakes), LIKELY);
}
