import type { MealLog } from "../nutrition/records";
import type { Numeric } from "../records";

export interface LifestyleMetrics {
  energyLevel?: Numeric;
  sleepHours?: Numeric;
  moodScore?: Numeric;
  waterLiters?: Numeric;
  steps?: Numeric;
  stressLevel?: Numeric;
  /** The JSON text of a `DailyLogNotes`; older days hold a plain note. */
  notes?: string | null;
}

export interface DailyLog {
  id?: string;
  logDate?: string;
  /** In place of `logDate` in some records. */
  date?: string;
  trainerNote?: string | null;
  lifestyleMetrics?: LifestyleMetrics | null;
  mealLogs?: MealLog[] | null;
  local?: boolean;
  updatedAt?: string;
}

export interface ActivityEntry {
  id?: string;
  nameKey?: string;
  met?: Numeric;
  durationMin?: Numeric;
  kcal?: Numeric;
  loggedAt?: string;
}

export interface DrinkEntry {
  id?: string;
  /** Negative in the entry that undoes an earlier one. */
  liters?: Numeric;
  loggedAt?: string;
  option?: string;
  /** Cups of caffeine that it added to the day; missing in older entries. */
  cups?: Numeric;
}

export type PeriodFlow = "light" | "medium" | "heavy";

export interface CycleDay {
  period?: boolean;
  flow?: PeriodFlow | null;
}

export interface DailyLogNotes {
  textNote?: string | null;
  workoutDone?: unknown;
  mealsFollowed?: unknown;
  drinksCount?: unknown;
  coffeeCups?: Numeric;
  feelTags?: string[] | null;
  feelNote?: string | null;
  mindfulMinutes?: Numeric;
  cycle?: CycleDay | null;
  activities?: ActivityEntry[] | null;
  drinks?: DrinkEntry[] | null;
}

/** New values of a day. `activityLog` and `drinkLog` are appended to its lists; `drinks` replaces the whole list. */
export interface DailyLogUpsert
  extends Partial<Omit<LifestyleMetrics, "notes">>,
    Omit<DailyLogNotes, "textNote" | "activities"> {
  date?: string;
  notes?: string | null;
  activityLog?: ActivityEntry;
  drinkLog?: DrinkEntry;
  idempotencyKey?: string;
}

export interface Measurement {
  id?: string;
  clientId?: string;
  date?: string;
  weight?: Numeric;
  /** In place of `weight`, or beside it, in some records. */
  weightKg?: Numeric;
  height?: Numeric;
  bodyFat?: Numeric;
  neck?: Numeric;
  shoulders?: Numeric;
  chest?: Numeric;
  arms?: Numeric;
  waist?: Numeric;
  hips?: Numeric;
  thighs?: Numeric;
  calves?: Numeric;
  notes?: string | null;
  photos?: ProgressPhoto[] | null;
  createdAt?: string;
  updatedAt?: string;
  local?: boolean;
}

export interface ProgressPhoto {
  id?: string;
  url?: string;
  /** "front", "back", "side_left" or "side_right"; missing in old photos of the front. */
  angle?: string | null;
  caption?: string | null;
  uploadedAt?: string;
}
