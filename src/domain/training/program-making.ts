import { asArray, localizedName, type Reply, unwrap } from "../replies";
import type { ProgramTemplate } from "./program-templates";
import type { Exercise, Program, Routine } from "./records";

type Picked = Exercise | string | null | undefined;

interface AddExercisesBody {
  exerciseIds: string[];
  exercises: Exercise[];
}

/** The store operations that creating a program needs. */
export interface ProgramStore {
  createProgram(body: { title: string; visibility: string }): Promise<Reply<Program>>;
  addRoutineToProgram(
    programId: string,
    body: { name: string; description?: string; coverImage?: string },
  ): Promise<Reply<Routine>>;
  addExercisesToRoutine(routineId: string, body: AddExercisesBody): Promise<unknown>;
  deleteProgram(programId: string): Promise<unknown>;
  deleteRoutine?(routineId: string): Promise<unknown>;
}

type Made<Entry> = Entry & { id: string };

/** The created record in a reply. Throws if it has no id, since nothing could be added to it. */
function created<Entry extends Program | Routine>(reply: Reply<Entry>, problem: string): Made<Entry> {
  const record = unwrap(reply);
  if (!record?.id) throw new Error(problem);
  return { ...record, id: record.id };
}

function addExercisesBody(exercises: readonly Picked[]): AddExercisesBody {
  return {
    exerciseIds: exercises.flatMap((picked) => (typeof picked === "string" ? picked : picked?.id) || []),
    exercises: exercises.filter((picked) => typeof picked === "object" && picked !== null),
  };
}

export interface NewDay {
  repository: ProgramStore;
  programId: string;
  dayName: string;
  description?: string | null;
  coverImage?: string | null;
  exercises: readonly Picked[];
  /** Called as soon as the day exists, before its exercises are added. */
  onDayCreated?: (day: Made<Routine>) => void;
  /** For a retry: the day of an earlier try that failed to add the exercises. It is filled instead of created again. */
  createdDay?: Made<Routine> | null;
}

export async function addDayWithExercises({
  repository,
  programId,
  dayName,
  description,
  coverImage,
  exercises,
  onDayCreated,
  createdDay,
}: NewDay): Promise<Made<Routine>> {
  let day = createdDay;
  if (!day) {
    const reply = await repository.addRoutineToProgram(programId, {
      name: dayName,
      ...(description && { description }),
      ...(coverImage && { coverImage }),
    });
    day = created(reply, "The day could not be created");
    onDayCreated?.(day);
  }
  const body = addExercisesBody(exercises);
  if (body.exerciseIds.length > 0) await repository.addExercisesToRoutine(day.id, body);
  return day;
}

type DayToFill = Pick<NewDay, "dayName" | "exercises">;

/**
 * Creates a program with its days, or rolls back after a failure. The days are deleted first, since deleting a program
 * leaves them behind as single workouts.
 */
async function createProgramWithDays(
  repository: ProgramStore,
  programTitle: string,
  days: readonly DayToFill[],
): Promise<{ program: Made<Program>; routines: Made<Routine>[] }> {
  const reply = await repository.createProgram({ title: programTitle, visibility: "private" });
  const program = created(reply, "The program could not be created");
  const routines: Made<Routine>[] = [];
  try {
    for (const day of days) {
      await addDayWithExercises({
        ...day,
        repository,
        programId: program.id,
        onDayCreated: (routine) => routines.push(routine),
      });
    }
    return { program, routines };
  } catch (error) {
    // Errors of the rollback are ignored, so that the caller gets the original one.
    for (const { id } of routines) await repository.deleteRoutine?.(id).catch(() => undefined);
    await repository.deleteProgram(program.id).catch(() => undefined);
    throw error;
  }
}

export interface NewProgram extends DayToFill {
  repository: ProgramStore;
  programTitle: string;
}

export async function createProgramWithDay({ repository, programTitle, ...day }: NewProgram) {
  const { program, routines } = await createProgramWithDays(repository, programTitle, [day]);
  return { program, routine: routines[0] };
}

type ExerciseSearch = (name: string) => Promise<Parameters<typeof asArray<Exercise>>[0]>;

/** The library's exercises of exactly these names, in their order; names that it doesn't know are skipped. */
export async function resolveExercisesByName(
  names: readonly string[],
  searchExercises: ExerciseSearch,
): Promise<Exercise[]> {
  const found = new Map<string | undefined, Exercise>();
  for (const name of names) {
    const exercise = asArray(await searchExercises(name)).find(
      (candidate) => localizedName(candidate?.name).toLowerCase() === name.toLowerCase(),
    );
    if (exercise && !found.has(exercise.id)) found.set(exercise.id, exercise);
  }
  return [...found.values()];
}

export interface TemplateProgram {
  repository: ProgramStore;
  template: ProgramTemplate;
  programTitle: string;
  dayLabel: (day: number) => string;
  searchExercises: ExerciseSearch;
}

export async function createProgramFromTemplate({
  repository,
  template,
  programTitle,
  dayLabel,
  searchExercises,
}: TemplateProgram) {
  const days: Exercise[][] = [];
  for (const names of template.days) {
    const exercises = await resolveExercisesByName(names, searchExercises);
    if (exercises.length > 0) days.push(exercises);
  }
  if (days.length === 0) throw new Error("None of this template’s exercises are in the catalogue");
  return createProgramWithDays(
    repository,
    programTitle,
    days.map((exercises, index) => ({ dayName: dayLabel(index + 1), exercises })),
  );
}

/** The first free name for one more day. */
export function nextDayName(routines: readonly Routine[], label: (day: number) => string): string {
  const taken = new Set(routines.map((routine) => routine.name));
  let day = routines.length + 1;
  while (taken.has(label(day))) day += 1;
  return label(day);
}

/** The first number from 1 on that no program has at the end of its title, as in "My Program #2". */
export function nextProgramNumber(programs: readonly Program[]): number {
  const taken = new Set(programs.map(({ title }) => Number(/#(\d+)\s*$/.exec(localizedName(title))?.[1])));
  let number = 1;
  while (taken.has(number)) number += 1;
  return number;
}
