import { joinNames, type Translate } from "@/i18n/translate";
import { numberOrZero, roundTo, twoDigits } from "../numbers";

const POUNDS_PER_KILOGRAM = 2.2046226218;

const wholeSeconds = (seconds: unknown) => Math.max(0, Math.floor(numberOrZero(seconds)));

/** 01:05, and 1:02:05 from an hour on. */
export function formatDuration(seconds: unknown): string {
  const total = wholeSeconds(seconds);
  const hours = Math.floor(total / 3600);
  const clock = `${twoDigits(Math.floor((total % 3600) / 60))}:${twoDigits(total % 60)}`;
  return hours > 0 ? `${hours}:${clock}` : clock;
}

// Ready for use: no screen needs it yet.
/** Minutes and seconds, however long the rest is. */
export function formatRestClock(seconds: unknown): string {
  const total = wholeSeconds(seconds);
  return `${twoDigits(Math.floor(total / 60))}:${twoDigits(total % 60)}`;
}

export const formatKilograms = (value: unknown): string => String(roundTo(numberOrZero(value), 1));

// Ready for use: no screen needs it yet.
export const kilogramsToPounds = (value: unknown): number =>
  roundTo(numberOrZero(value) * POUNDS_PER_KILOGRAM, 1);

/** "5 exercises, 15 sets" */
export const workoutSummaryLine = (exerciseCount: unknown, setCount: unknown, t: Translate): string =>
  joinNames(
    [
      t("app.library.routine.exerciseCount", { count: numberOrZero(exerciseCount) }),
      t("app.workout.setCount", { count: numberOrZero(setCount) }),
    ],
    t,
  );
