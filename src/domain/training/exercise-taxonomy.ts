import { type TextKey, type Translate, textKeyFrom, textOr } from "@/i18n/translate";
import { collatorFor } from "../formatters";
import { groupedBy } from "./lists";
import type { Exercise } from "./records";

export const EQUIPMENT_TILES = [
  { id: "body weight", home: true },
  { id: "dumbbell", home: true },
  { id: "kettlebell", home: true },
  { id: "band", home: true },
  { id: "stability ball", home: true },
  { id: "medicine ball", home: true },
  { id: "bosu ball", home: true },
  { id: "wheel roller", home: true },
  { id: "weighted", home: false },
  { id: "barbell", home: false },
  { id: "ez barbell", home: false },
  { id: "olympic barbell", home: false },
  { id: "trap bar", home: false },
  { id: "cable", home: false },
  { id: "leverage machine", home: false },
  { id: "smith machine", home: false },
  { id: "sled machine", home: false },
  { id: "cardio", home: false },
  { id: "assisted", home: false },
  { id: "rope", home: false },
] as const;

export const equipmentTilesFor = (homeOnly: boolean) =>
  EQUIPMENT_TILES.filter((tile) => tile.home || !homeOnly);

export const ALL_EQUIPMENT_IDS: readonly string[] = EQUIPMENT_TILES.map((tile) => tile.id);
export const HOME_EQUIPMENT_IDS: readonly string[] = equipmentTilesFor(true).map((tile) => tile.id);
/** In the order in which the filter shows them. */
export const EXERCISE_EQUIPMENT: readonly string[] = [...ALL_EQUIPMENT_IDS].sort();
export const BODYWEIGHT_EQUIPMENT = "body weight";

// Ready for use: no screen needs it yet.
/** What most people have at home: shorter than all that can be used there. */
export const HOME_EQUIPMENT: readonly string[] = [
  BODYWEIGHT_EQUIPMENT,
  "band",
  "dumbbell",
  "kettlebell",
  "stability ball",
  "wheel roller",
];

export const CARDIO_EQUIPMENT_VALUES: readonly string[] = [
  "cardio machine",
  "stationary bike",
  "elliptical machine",
  "stepmill machine",
  "skierg machine",
  "upper body ergometer",
];

const BODYWEIGHT_VALUES = [BODYWEIGHT_EQUIPMENT, "bodyweight", "none"];
const BAND_VALUES = ["band", "resistance band"];

// The library's equipment names that a filter value matches; any other value matches only itself.
const EQUIPMENT_ALIASES: ReadonlyMap<string, readonly string[]> = new Map([
  [BODYWEIGHT_EQUIPMENT, BODYWEIGHT_VALUES],
  ["bodyweight", BODYWEIGHT_VALUES],
  ["band", BAND_VALUES],
  ["resistance band", BAND_VALUES],
  ["wheel roller", ["wheel roller", "roller"]],
  ["cardio", CARDIO_EQUIPMENT_VALUES],
  ["cardio machine", CARDIO_EQUIPMENT_VALUES],
  ["weighted", ["weighted", "tire", "hammer"]],
]);

// Names of body-weight exercises that still need something to hang from, lie on or push.
const APPARATUS_PATTERN = new RegExp(
  `\\b(${[
    "pull ?-?ups?",
    "pullups?",
    "chin ?-?ups?",
    "chinups?",
    "muscle ?ups?",
    "dips?",
    "hanging",
    "hang",
    "inverted row",
    "bar",
    "bars",
    "rings?",
    "parallel",
    "bench",
    "box",
    "roman chair",
    "captains? chair",
    "machine",
    "cable",
    "barbell",
    "dumbbell",
    "kettlebell",
    "smith",
    "sled",
    "landmine",
    "plate",
    "weighted",
    "ghd",
    "wheel",
    "suspension",
    "trx",
  ].join("|")})\\b`,
  "i",
);

export const EXERCISE_CARDIO_BODY_PART = "cardio";
export const EXERCISE_BODY_PARTS: readonly string[] = [
  "back",
  EXERCISE_CARDIO_BODY_PART,
  "chest",
  "lower arms",
  "lower legs",
  "neck",
  "shoulders",
  "upper arms",
  "upper legs",
  "waist",
];
export const EXERCISE_MUSCLE_GROUPS: readonly string[] = EXERCISE_BODY_PARTS.filter(
  (part) => part !== EXERCISE_CARDIO_BODY_PART,
);

const BODY_PART_ALIASES: ReadonlyMap<string, readonly string[]> = new Map([
  ["legs", ["upper legs", "lower legs"]],
  ["leg", ["upper legs", "lower legs"]],
  ["arms", ["upper arms", "lower arms"]],
  ["core", ["waist"]],
  ["abs", ["waist"]],
  ["abdominals", ["waist"]],
]);

type Value = string | null | undefined;

/** Normalises a value of the library for comparison. */
export const normalised = (value: unknown): string =>
  String(value ?? "")
    .trim()
    .toLowerCase();

// Ready for use: no screen needs it yet.
export const isKnownEquipment = (value: Value): boolean => ALL_EQUIPMENT_IDS.includes(normalised(value));

export const isHomeEquipment = (value: Value): boolean => HOME_EQUIPMENT_IDS.includes(normalised(value));

/** Body weight however it is written: with a space, an underscore, a hyphen or in one word. */
export const isBodyweightEquipment = (value: Value): boolean =>
  ["body weight", "bodyweight"].includes(normalised(value).replace(/[_-]+/g, " "));

/** The library's values that a filter on these values has to match, each once. */
export function expandEquipmentValues(values: Value | readonly Value[] = []): string[] {
  const asked = (Array.isArray(values) ? values : [values]).map(normalised).filter(Boolean);
  return [...new Set(asked.flatMap((value) => EQUIPMENT_ALIASES.get(value) ?? [value]))];
}

// Ready for use: no screen needs it yet.
export const exerciseMatchesEquipment = (exercise: Exercise, values: readonly Value[] = []): boolean =>
  values.length === 0 || expandEquipmentValues(values).includes(normalised(exercise.equipment));

export function requiresApparatus(exercise: Exercise): boolean {
  const { name } = exercise;
  const names = name && typeof name === "object" ? Object.values(name) : [name];
  return names.some((text) => typeof text === "string" && APPARATUS_PATTERN.test(text));
}

/** Whether someone can do the exercise at home with the allowed equipment. */
export function isHomeFriendlyExercise(exercise: Exercise, allowed: Value | readonly Value[] = []): boolean {
  const equipment = normalised(exercise.equipment);
  const values = expandEquipmentValues(allowed);
  if (values.length > 0 && !values.includes(equipment)) return false;
  const bodyweight = equipment === "body weight" || equipment === "bodyweight";
  return !bodyweight || !requiresApparatus(exercise);
}

/** The library's body parts for a word such as "legs"; empty for a muscle's name. */
export function alternativeBodyParts(word: Value): readonly string[] {
  const part = normalised(word);
  return EXERCISE_BODY_PARTS.includes(part) ? [part] : (BODY_PART_ALIASES.get(part) ?? []);
}

export const bodyPartLabelKey = (bodyPart: string): TextKey => textKeyFrom(`exercises.bodyParts.${bodyPart}`);

export const equipmentLabelKey = (equipment: string): TextKey =>
  textKeyFrom(`exercises.equipment.${equipment}`);

/** The translation, or the fallback for a value that is new to the library. */
export const translatedFilterLabel = (t: Translate, key: TextKey, fallback: string): string =>
  textOr(t, key, fallback || key);

export const bodyPartLabel = (t: Translate, bodyPart: string): string =>
  translatedFilterLabel(t, bodyPartLabelKey(bodyPart), bodyPart);

export const equipmentLabel = (t: Translate, equipment: string): string =>
  translatedFilterLabel(t, equipmentLabelKey(equipment), equipment);

// Ready for use: no screen needs it yet.
/** Groups by first letter, in the sorting order of the language; names without a Latin one are under "#". */
export function groupExercisesAlphabetically<Item>(
  items: readonly Item[],
  locale: string,
  nameOf: (item: Item) => unknown,
): { letter: string; rows: Item[] }[] {
  const letterOf = (item: Item): string => {
    const [first = "#"] = String(nameOf(item) ?? "").trim();
    const capital = first.toLocaleUpperCase(["ar", "de"].includes(locale) ? locale : "en");
    return /[A-ZÀ-ÖØ-Þ]/.test(capital) ? capital : "#";
  };
  const { compare } = collatorFor(locale);
  return [...groupedBy(items, letterOf)]
    .map(([letter, rows]) => ({ letter, rows }))
    .sort((a, b) => compare(a.letter, b.letter));
}
