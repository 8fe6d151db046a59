import type { TextKey, Translate } from "@/i18n/translate";
import { numberOrZero, roundTo } from "../numbers";
import { readDailyLogNotesObject } from "./day-notes";
import type { ActivityEntry } from "./records";

interface ActivityRow {
  id: string;
  icon: string;
  /** Metabolic equivalent: kilocalories per kilogram of body weight and hour. */
  met: number;
}

// biome-ignore format: a table
export const ACTIVITY_CATALOG = [
  { id: "strength", icon: "ph-barbell", met: 6 },
  { id: "hike", icon: "ph-trend-up", met: 6 },
  { id: "stairClimber", icon: "ph-trend-up", met: 9 },
  { id: "bike", icon: "ph-bicycle", met: 7.5 },
  { id: "walk", icon: "ph-person-simple-run", met: 3.5 },
  { id: "run", icon: "ph-person-simple-run", met: 9.8 },
  { id: "swim", icon: "ph-swimming-pool", met: 8 },
  { id: "yoga", icon: "ph-leaf", met: 3 },
  { id: "hiit", icon: "ph-lightning", met: 10 },
  { id: "aerobics", icon: "ph-pulse", met: 6.5 },
  { id: "airBike", icon: "ph-bicycle", met: 8.5 },
  { id: "archery", icon: "ph-target", met: 4.3 },
  { id: "badminton", icon: "ph-trophy", met: 5.5 },
  { id: "ballet", icon: "ph-sparkle", met: 4.8 },
  { id: "ballroom", icon: "ph-sparkle", met: 4.5 },
  { id: "basketball", icon: "ph-trophy", met: 8 },
  { id: "beachVolleyball", icon: "ph-sun", met: 8 },
  { id: "bodyweight", icon: "ph-person", met: 5 },
  { id: "bootcamp", icon: "ph-trophy", met: 8 },
  { id: "bowling", icon: "ph-target", met: 3 },
  { id: "boxing", icon: "ph-lightning", met: 10 },
  { id: "calisthenics", icon: "ph-barbell", met: 8 },
  { id: "canoeing", icon: "ph-swimming-pool", met: 5 },
  { id: "chores", icon: "ph-buildings", met: 3.5 },
  { id: "circuit", icon: "ph-arrows-clockwise", met: 8 },
  { id: "cleaning", icon: "ph-buildings", met: 3.8 },
  { id: "core", icon: "ph-target", met: 4 },
  { id: "cricket", icon: "ph-trophy", met: 4.8 },
  { id: "crossfit", icon: "ph-lightning", met: 10 },
  { id: "dancing", icon: "ph-sparkle", met: 5.5 },
  { id: "diving", icon: "ph-swimming-pool", met: 5 },
  { id: "elliptical", icon: "ph-person-simple-run", met: 5 },
  { id: "football", icon: "ph-trophy", met: 8 },
  { id: "golf", icon: "ph-flag", met: 4.8 },
  { id: "gymnastics", icon: "ph-person", met: 4 },
  { id: "handball", icon: "ph-trophy", met: 8 },
  { id: "hockey", icon: "ph-trophy", met: 8 },
  { id: "horseback", icon: "ph-person-simple-run", met: 5.5 },
  { id: "iceSkating", icon: "ph-cloud-rain", met: 7 },
  { id: "inclineRun", icon: "ph-trend-up", met: 11 },
  { id: "inclineWalk", icon: "ph-trend-up", met: 5 },
  { id: "indoorClimbing", icon: "ph-trend-up", met: 8 },
  { id: "jumpRope", icon: "ph-pulse", met: 11 },
  { id: "kayaking", icon: "ph-swimming-pool", met: 5 },
  { id: "martialArts", icon: "ph-lightning", met: 10 },
  { id: "pilates", icon: "ph-leaf", met: 3 },
  { id: "rowing", icon: "ph-swimming-pool", met: 7 },
  { id: "skateboarding", icon: "ph-person-simple-run", met: 5 },
  { id: "skiing", icon: "ph-cloud-rain", met: 7 },
  { id: "soccer", icon: "ph-trophy", met: 7 },
  { id: "squash", icon: "ph-trophy", met: 12 },
  { id: "stretching", icon: "ph-leaf", met: 2.3 },
  { id: "tableTennis", icon: "ph-trophy", met: 4 },
  { id: "tennis", icon: "ph-trophy", met: 7.3 },
  { id: "volleyball", icon: "ph-sun", met: 4 },
  { id: "weightlifting", icon: "ph-barbell", met: 6 },
] as const satisfies readonly ActivityRow[];

export type Activity = (typeof ACTIVITY_CATALOG)[number];
export type ActivityId = Activity["id"];

/** The default for the recent activities, until one was logged. */
export const DEFAULT_RECENT_ACTIVITY_IDS: readonly ActivityId[] = [
  "strength",
  "hike",
  "stairClimber",
  "bike",
  "walk",
];

export const activityNameKey = (id: ActivityId): TextKey => `app.activities.${id}`;

export const findActivityById = (id: unknown): Activity | null =>
  ACTIVITY_CATALOG.find((activity) => activity.id === id) ?? null;

const USUAL_WEIGHT_KG = 70;

export function estimateActivityKcal({
  met,
  bodyKg,
  durationMin,
}: {
  met: unknown;
  bodyKg?: unknown;
  durationMin: unknown;
}): number {
  const weight = numberOrZero(bodyKg);
  const hours = Math.max(0, numberOrZero(durationMin)) / 60;
  return roundTo(numberOrZero(met) * (weight > 0 ? weight : USUAL_WEIGHT_KG) * hours);
}

/** Activities whose name in the interface's language, or whose id, contains the text. */
export function filterActivitiesByLabel(query: unknown, t: Translate): Activity[] {
  const wanted = String(query ?? "")
    .trim()
    .toLowerCase();
  return ACTIVITY_CATALOG.filter(
    ({ id }) => t(activityNameKey(id)).toLowerCase().includes(wanted) || id.toLowerCase().includes(wanted),
  );
}

/** The activities logged on a day, from its notes. */
export function readActivitiesFromNotes(notes: unknown): ActivityEntry[] {
  const { activities } = readDailyLogNotesObject(notes);
  return Array.isArray(activities) ? activities : [];
}
