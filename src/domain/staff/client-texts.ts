import { type Translate, textOr } from "@/i18n/translate";
import { now } from "@/platform/clock";
import { parseTimestamp } from "../dates";
import { numberFormatFor } from "../formatters";
import { enteredNumber, numberBlankAsZero, numberOrZero, roundTo } from "../numbers";
import type { ClientToday, CoachClient } from "./records";

const NONE = "—";

/** A change of weight in kilograms, in words. */
export function formatSignedWeight(change: unknown, t: Translate): string {
  const kilograms = enteredNumber(change);
  if (kilograms === null) return NONE;
  const rounded = roundTo(kilograms, 1);
  if (rounded === 0) return t("coach.clientDetail.weightSame");
  const key = rounded > 0 ? "weightUp" : "weightDown";
  return t(`coach.clientDetail.${key}`, { value: Math.abs(rounded) });
}

// Ready for use: no screen needs it yet.
/** The change of weight, or the latest weight while there is nothing to compare it with. */
export function formatWeightKpi(change: unknown, latestWeight: unknown, t: Translate): string {
  const text = formatSignedWeight(change, t);
  const latest = enteredNumber(latestWeight);
  return text !== NONE || latest === null
    ? text
    : t("coach.clientDetail.latestWeight", { value: roundTo(latest, 1) });
}

/** How long someone has been a client. */
export function clientForLabel(joinedAt: unknown, t: Translate): string | null {
  const joined = parseTimestamp(joinedAt);
  if (!joined) return null;
  const days = Math.max(1, Math.floor((now() - joined.getTime()) / 86_400_000));
  if (days < 60) return t("coach.clientHub.clientForDays", { count: days });
  const months = Math.floor(days / 30.44);
  if (months < 24) return t("coach.clientHub.clientForMonths", { count: months });
  return t("coach.clientHub.clientForYears", { count: Math.floor(days / 365.25) });
}

export interface TodayStripItem {
  id: string;
  icon: string;
  label: string;
  value: string;
  /** Read by screen readers instead of the value. */
  spokenValue?: string;
  /** Shows a check mark instead of the value. */
  isCheck?: boolean;
  tone: "done" | "open" | "plain";
}

type HubText =
  | "meals"
  | "workout"
  | "workoutDone"
  | "workoutStarted"
  | "workoutNone"
  | "supplements"
  | "weight"
  | "steps"
  | "active"
  | "yes"
  | "no";

/** The tiles of a client's day on the coach's side. */
export function todayStripItems(
  today: ClientToday | null | undefined,
  { t, locale }: { t: Translate; locale: string },
): TodayStripItem[] {
  if (!today) return [];
  const plain = numberFormatFor(locale, { decimals: 1 });
  const compact = numberFormatFor(locale, { compact: true });
  const figure = (value: unknown, format = plain) => {
    const number = enteredNumber(value);
    return number === null ? NONE : format.format(number);
  };
  const progress = (done: unknown, planned: unknown): Pick<TodayStripItem, "value" | "tone"> => {
    const goal = numberOrZero(planned);
    const value = plain.format(numberOrZero(done));
    if (goal <= 0) return { value, tone: "plain" };
    return { value: `${value}/${plain.format(goal)}`, tone: numberOrZero(done) >= goal ? "done" : "open" };
  };
  const absent = { value: NONE, tone: "plain" } as const;
  const { meals, supplements, weightKg, steps } = today;
  const isCompleted = Boolean(today.workout?.isCompleted);
  const hasLog = Boolean(today.workout?.hasLog);
  const isActive = Boolean(today.isActiveToday);
  const label = (key: HubText) => t(`coach.clientHub.${key}`);

  return [
    {
      id: "meals",
      icon: "ph-fork-knife",
      label: label("meals"),
      ...(meals ? progress(meals.logged, meals.planned) : absent),
    },
    {
      id: "workout",
      icon: "ph-barbell",
      label: label("workout"),
      value: NONE,
      spokenValue: label(isCompleted ? "workoutDone" : hasLog ? "workoutStarted" : "workoutNone"),
      isCheck: isCompleted,
      tone: isCompleted ? "done" : hasLog ? "open" : "plain",
    },
    {
      id: "supplements",
      icon: "ph-pill",
      label: label("supplements"),
      ...(supplements ? progress(supplements.taken, supplements.planned) : absent),
    },
    { id: "weight", icon: "ph-scales", label: label("weight"), value: figure(weightKg), tone: "plain" },
    {
      id: "steps",
      icon: "ph-sneaker-move",
      label: label("steps"),
      value: figure(steps, compact),
      tone: "plain",
    },
    {
      id: "active",
      icon: "ph-fire",
      label: label("active"),
      value: label(isActive ? "yes" : "no"),
      tone: isActive ? "done" : "plain",
    },
  ];
}

/** The client's adherence: from their progress once that is loaded, until then from the coach's list. */
export function resolveComplianceRate(
  summary: { complianceRate?: number | null } | null | undefined,
  client: CoachClient | null | undefined,
  hasProgress: boolean,
): number | null {
  if (hasProgress) return summary?.complianceRate ?? null;
  return (numberBlankAsZero(client?.workoutsTotal) ?? 0) > 0 ? (client?.complianceRate ?? null) : null;
}

export const ASSIGNMENT_STATUSES = ["active", "paused", "inactive", "pending"] as const;

type Status = string | null | undefined;

export const formatAssignmentStatus = (status: Status, t: Translate): string =>
  textOr(t, `coach.clientList.status.${status || "unknown"}`, status || NONE);

export function assignmentStatusVariant(status: Status): "accent" | "neutral" | "accent2" {
  if (status === "active") return "accent";
  return status === "paused" || status === "inactive" ? "neutral" : "accent2";
}

// Ready for use: no screen needs it yet.
/** The colour token behind a client's card. */
export function assignmentStatusSurface(status: Status): "surface" | "brand-tint" | "surface-2" {
  if (status === "pending") return "brand-tint";
  return status === "paused" || status === "inactive" ? "surface-2" : "surface";
}

export const CLIENT_DETAIL_TABS = [
  "home",
  "overview",
  "training",
  "progress",
  "nutrition",
  "supplements",
  "permissions",
  "bills",
  "messages",
  "settings",
] as const;

/** The placeholder for a missing picture. */
export function clientInitials(name: unknown): string {
  if (!name) return "?";
  const words = String(name).split(/\s+/).filter(Boolean);
  return words
    .slice(0, 2)
    .map(([first]) => first)
    .join("")
    .toUpperCase();
}
