import { kgToLb } from "../day/units";
import { dateFormatFor } from "../formatters";
import { numberOrZero, roundTo } from "../numbers";
import type { HistorySet } from "./exercise-statistics";

// Formats weights, sets and dates for the pages of an exercise's history.

/** In the unit that is shown: with a point and without grouping in every language. */
export const displayWeight = (kilograms: unknown, isImperial: boolean): string =>
  String(roundTo(isImperial ? kgToLb(kilograms) : numberOrZero(kilograms), 1));

export const weightUnitLabel = (isImperial: boolean): string => (isImperial ? "lb" : "kg");

export const longDateTime = (date: Date, language: string): string =>
  dateFormatFor(language, {
    day: "numeric",
    month: "long",
    year: "numeric",
    hour: "2-digit",
    minute: "2-digit",
  }).format(date);

export const shortDate = (date: Date, language: string): string =>
  dateFormatFor(language, { day: "numeric", month: "short", year: "numeric" }).format(date);

export const chartDateLabel = (date: Date, language: string): string =>
  dateFormatFor(language, { day: "numeric", month: "short" }).format(date);

/** The first two letters or digits of a workout's name. */
export const workoutInitials = (name: string): string =>
  Array.from(name.replace(/[^\p{L}\p{N}]/gu, ""))
    .slice(0, 2)
    .join("") || "·";

const LEFT_TO_RIGHT = "\u2066";
const END = "\u2069";

/** A short summary of a set, with marks that keep it left to right within Arabic text. */
export function setSummary({ weightKg, reps }: HistorySet, isImperial: boolean, repsLabel: string): string {
  const summary =
    weightKg > 0
      ? `${displayWeight(weightKg, isImperial)} ${weightUnitLabel(isImperial)} × ${reps}`
      : `${reps} × ${repsLabel}`;
  return LEFT_TO_RIGHT + summary + END;
}
