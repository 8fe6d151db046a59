import { isEnteredAlike } from "@/domain/entered";
import { localizedName } from "@/domain/replies";
import { programs } from "../../server/endpoints/programs";
import { routines } from "../../server/endpoints/routines";
import type { OwnedJob } from "../owned-job";
import {
  type DeviceProgram,
  type DeviceRoutine,
  existing,
  inOrder,
  listPrograms,
  listRoutines,
  oldestFirst,
} from "./server-programs";
import { type Kind, note, type Synced } from "./sync";

// Each phone names what was made on it by ids of its own. So a program that another one has sent from a backup would be
// made again: it is looked for first, by what it holds.

/** It was never on its way from this phone. */
const isUnsent = ({ local, serverId, listedBefore }: Synced): boolean =>
  Boolean(local) && !serverId && !listedBefore;

const isAlike = (ours: DeviceRoutine, theirs: DeviceRoutine): boolean =>
  isEnteredAlike("routine", { ...ours, programId: null }, { ...theirs, programId: null });

/** The routines as they are read one by one: a list may leave out their exercises. */
async function readWhole(job: OwnedJob, listed: readonly { id?: string }[]): Promise<DeviceRoutine[]> {
  const whole: DeviceRoutine[] = [];
  for (const { id } of listed) {
    const routine = id ? await existing(routines.get(id, job.options)) : null;
    if (routine) whole.push(routine);
  }
  return whole;
}

/** Which record of the server stands for which one here. One that is taken is left to its holder. */
function matching(job: OwnedJob, here: readonly Synced[]) {
  const holders = new Map(here.flatMap(({ id, serverId }) => [id, serverId ?? id].map((one) => [one, id])));
  return {
    isFree: (theirs: Synced, ours: Synced): boolean => (holders.get(theirs.id) ?? ours.id) === ours.id,
    take: async (kind: Kind, ours: Synced, theirs: Synced): Promise<void> => {
      holders.set(theirs.id, ours.id);
      await note(job, kind, ours.id, { serverId: theirs.id });
    },
  };
}

/**
 * Notes on what was made here which record of the server is the same one, with all of its days. Two that are alike here
 * stay two.
 */
export async function noteSentBefore(job: OwnedJob): Promise<void> {
  const ownPrograms = oldestFirst(await job.list<DeviceProgram>("program"));
  const ownRoutines = inOrder(await job.list<DeviceRoutine>("routine"));
  const { isFree, take } = matching(job, [...ownPrograms, ...ownRoutines]);
  const isMine = ({ createdById }: Synced) => createdById === job.owner;

  const newPrograms = ownPrograms.filter(isUnsent);
  const listedPrograms = newPrograms.length > 0 ? (await listPrograms(job.options)).filter(isMine) : [];
  for (const ours of newPrograms) {
    const days = ownRoutines.filter(({ programId }) => programId === ours.id);
    for (const listed of listedPrograms) {
      if (!isFree(listed, ours) || localizedName(listed.title) !== localizedName(ours.title)) continue;
      const theirs = await existing(programs.get(listed.id, job.options));
      if (!isEnteredAlike("program", ours, theirs) || theirs?.routines?.length !== days.length) continue;
      const theirDays = inOrder(await readWhole(job, theirs.routines));
      const pairs = days.flatMap((day, at) => {
        const there = theirDays[at];
        return there && isFree(there, day) && isAlike(day, there) ? [[day, there] as const] : [];
      });
      if (pairs.length < days.length) continue;
      // The program comes last: should this break off, all of it is found again.
      for (const [day, there] of pairs) await take("routine", day, there);
      await take("program", ours, listed);
      break;
    }
  }

  const newWorkouts = ownRoutines.filter((routine) => isUnsent(routine) && !routine.programId);
  const listedWorkouts = newWorkouts.length > 0 ? (await listRoutines(job.options)).filter(isMine) : [];
  for (const ours of newWorkouts) {
    const namesakes = listedWorkouts.filter(
      (theirs) =>
        !theirs.programId && isFree(theirs, ours) && localizedName(theirs.name) === localizedName(ours.name),
    );
    const theirs = (await readWhole(job, namesakes)).find((one) => isAlike(ours, one));
    if (theirs) await take("routine", ours, theirs);
  }
}
