import type { TextKey, Translate } from "@/i18n/translate";
import { asArray } from "../replies";
import { SOLO_MEAL_SLOTS, type SoloSlotKey } from "./solo-slots";

/** A client's meal slots as stored on the server; any field may be missing or have another type. */
export interface MealSlotPrefs {
  ramadanMode?: unknown;
  mealSlotLabels?: unknown;
  iftarTime?: unknown;
  suhoorTime?: unknown;
}

export interface ResolvedMealSlotPrefs {
  ramadanMode: boolean;
  customLabels: Partial<Record<SoloSlotKey, string>>;
  iftarTime: string;
  suhoorTime: string;
}

export const MEAL_LABEL_MAX_LENGTH = 24;
const DEFAULT_IFTAR_TIME = "18:30";
const DEFAULT_SUHOOR_TIME = "04:30";

/** The slots of a fasting day in their order; lunch has no place among them. */
const RAMADAN_SLOT_ORDER = ["dinner", "snack", "breakfast"] as const;

const RAMADAN_LABELS = new Map<string, TextKey>([
  ["dinner", "app.mealSlots.ramadan.iftar"],
  ["snack", "app.mealSlots.ramadan.nightSnack"],
  ["breakfast", "app.mealSlots.ramadan.suhoor"],
]);

/** The minutes since midnight of a clock time, such as "7:05"; null for anything else. */
export function parseTimeToMinutes(value: unknown): number | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec(String(value ?? "").trim()) ?? [];
  if (hours === undefined || Number(hours) > 23 || Number(minutes) > 59) return null;
  return Number(hours) * 60 + Number(minutes);
}

export function normalizeMealSlotLabels(value: unknown): Partial<Record<SoloSlotKey, string>> {
  const given = typeof value === "object" && value !== null && !Array.isArray(value) ? value : {};
  const labels = SOLO_MEAL_SLOTS.flatMap((slot) => {
    const label = (given as Record<string, unknown>)[slot];
    const name = typeof label === "string" ? label.trim().slice(0, MEAL_LABEL_MAX_LENGTH) : "";
    return name ? [[slot, name] as const] : [];
  });
  return Object.fromEntries(labels);
}

const timeOr = (value: unknown, fallback: string) =>
  parseTimeToMinutes(value) === null ? fallback : String(value).trim();

export const resolveMealSlotPrefs = (prefs: MealSlotPrefs | null | undefined): ResolvedMealSlotPrefs => ({
  ramadanMode: prefs?.ramadanMode === true,
  customLabels: normalizeMealSlotLabels(prefs?.mealSlotLabels),
  iftarTime: timeOr(prefs?.iftarTime, DEFAULT_IFTAR_TIME),
  suhoorTime: timeOr(prefs?.suhoorTime, DEFAULT_SUHOOR_TIME),
});

/** A slot's name: the client's own, else that of the fasting day, else the ordinary one. */
export function mealSlotLabel(
  slot: string,
  prefs: ResolvedMealSlotPrefs | null | undefined,
  t: Translate,
  ordinaryLabel: (slot: string, t: Translate) => string,
): string {
  const fasting = prefs?.ramadanMode ? RAMADAN_LABELS.get(slot) : undefined;
  return prefs?.customLabels[slot as SoloSlotKey] || (fasting ? t(fasting) : ordinaryLabel(slot, t));
}

/** On a fasting day iftar comes first; lunch shows only if something was eaten then. */
export function orderMealSlots<Slot extends { slotKey: string; foods: readonly unknown[] }>(
  slots: readonly Slot[] | null | undefined,
  { ramadanMode }: ResolvedMealSlotPrefs,
): Slot[] {
  const all = asArray(slots);
  if (!ramadanMode) return all;
  const lunch = all.filter(({ slotKey, foods }) => slotKey === "lunch" && foods.length > 0);
  return [...lunch, ...RAMADAN_SLOT_ORDER.flatMap((key) => all.filter(({ slotKey }) => slotKey === key))];
}
