import { collatorFor } from "../formatters";
import { asArray, listNamed, type Reply } from "../replies";
import type { Supplement, SupplementList } from "./records";

const label = <Suffix extends string>(suffix: Suffix) =>
  `coach.planSupplements.categories.${suffix}` as const;

const CATEGORIES = {
  protein: { icon: "ph-barbell", labelKey: label("protein") },
  creatine: { icon: "ph-lightning", labelKey: label("creatine") },
  "pre-workout": { icon: "ph-fire", labelKey: label("preWorkout") },
  amino: { icon: "ph-flask", labelKey: label("amino") },
  omega3: { icon: "ph-drop", labelKey: label("omega3") },
  vitamins: { icon: "ph-pill", labelKey: label("vitamins") },
  minerals: { icon: "ph-diamond", labelKey: label("minerals") },
  weight: { icon: "ph-scales", labelKey: label("weight") },
  recovery: { icon: "ph-leaf", labelKey: label("recovery") },
  carbs: { icon: "ph-bowl-food", labelKey: label("carbs") },
  digestive: { icon: "ph-leaf", labelKey: label("digestion") },
  herbal: { icon: "ph-flower-lotus", labelKey: label("herbal") },
  joint: { icon: "ph-heartbeat", labelKey: label("joints") },
  performance: { icon: "ph-lightning", labelKey: label("performance") },
  sleep: { icon: "ph-moon", labelKey: label("sleep") },
  other: { icon: "ph-package", labelKey: label("other") },
} as const;

export type SupplementCategory = keyof typeof CATEGORIES;

const OTHER_SPELLINGS = new Map<string, SupplementCategory>([
  ["preworkout", "pre-workout"],
  ["amino-acids", "amino"],
  ["amino-acid", "amino"],
  ["omega-3", "omega3"],
  ["fatty-acid", "omega3"],
  ["vitamin", "vitamins"],
  ["mineral", "minerals"],
  ["weight-management", "weight"],
  ["carbohydrate", "carbs"],
]);

/** The categories that a form offers. Two are stored in another spelling than that of `CATEGORIES`. */
export const SUPPLEMENT_CATEGORY_OPTIONS = [
  "protein",
  "creatine",
  "pre-workout",
  "amino-acids",
  "omega3",
  "vitamins",
  "minerals",
  "weight-management",
  "recovery",
  "other",
] as const;

const timing = <Value extends string, Suffix extends string>(value: Value, suffix: Suffix) => ({
  value,
  labelKey: `coach.planSupplements.timingOptions.${suffix}` as const,
});

export const SUPPLEMENT_TIMING_OPTIONS = [
  timing("pre_workout", "preWorkout"),
  timing("post_workout", "postWorkout"),
  timing("with_meal", "withMeal"),
  timing("morning", "morning"),
  timing("evening", "evening"),
  timing("anytime", "anytime"),
] as const;

const FORMS = ["capsule", "tablet", "powder", "liquid", "softgel", "gummy", "other"] as const;

export const SUPPLEMENT_FORM_OPTIONS = FORMS.map((value) => ({
  value,
  labelKey: `coach.planSupplements.formOptions.${value}` as const,
}));

const isCategory = (word: string): word is SupplementCategory => Object.hasOwn(CATEGORIES, word);

export function normalizeSupplementCategory(value: unknown): SupplementCategory {
  const word =
    typeof value === "string"
      ? value
          .trim()
          .toLowerCase()
          .replace(/[_\s]+/g, "-")
      : "";
  return OTHER_SPELLINGS.get(word) ?? (isCategory(word) ? word : "other");
}

export const supplementCategoryMeta = (value: unknown) => CATEGORIES[normalizeSupplementCategory(value)];

export const uniqueSupplementCategories = (
  supplements: readonly Supplement[] | null | undefined,
): SupplementCategory[] =>
  [
    ...new Set(asArray(supplements).map((supplement) => normalizeSupplementCategory(supplement?.category))),
  ].sort(collatorFor("en").compare);

export const supplementListFrom = (reply: Reply<Supplement[] | SupplementList>): Supplement[] =>
  listNamed(reply, "supplements");
