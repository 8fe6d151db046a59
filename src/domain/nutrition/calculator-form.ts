import { numberOrZero } from "../numbers";
import { asArray, localizedName, type Reply, unwrap } from "../replies";
import { isObject } from "../values";
import { calculateBmi, calculateMacroTargets, calculateTdee } from "./body-calculator";
import { countMealsAndSnacks } from "./meal-slots";
import type { NutritionPlan, NutritionProfile } from "./records";

export const GENDER_OPTIONS = ["male", "female", "other"] as const;
export const ACTIVITY_OPTIONS = ["beginner", "intermediate", "advanced", "expert"] as const;
export const GOAL_OPTIONS = ["weightLoss", "maintenance", "muscleGain", "sportActive"] as const;

export type ActivityLevel = (typeof ACTIVITY_OPTIONS)[number];

/** The calculator's fields, as typed. */
export interface CalculatorForm {
  name: string;
  /** Empty for a template. */
  clientId: string;
  weightKg: string;
  heightCm: string;
  ageYears: string;
  gender: string;
  activityLevel: string;
  goal: string;
  mealsPerDay: string;
  snacksPerDay: string;
}

export const emptyCreateForm = (): CalculatorForm => ({
  name: "",
  clientId: "",
  weightKg: "",
  heightCm: "",
  ageYears: "",
  gender: "male",
  activityLevel: "intermediate",
  goal: "maintenance",
  mealsPerDay: "3",
  snacksPerDay: "1",
});

const EARLIER_LEVELS = new Map<unknown, ActivityLevel>([
  ["sedentary", "beginner"],
  ["lightlyActive", "intermediate"],
  ["moderate", "intermediate"],
  ["veryActive", "advanced"],
  ["athlete", "expert"],
]);

/** The activity level of today's list; empty when there is none or it is unknown. */
export const normalizeActivityLevel = (level: unknown): ActivityLevel | "" =>
  ACTIVITY_OPTIONS.find((known) => known === level) ?? EARLIER_LEVELS.get(level) ?? "";

/** A stored value as a field shows it. */
export const fieldText = (value: unknown, missing = ""): string =>
  typeof value === "string" || typeof value === "number" ? String(value) : missing;

/** A name for the next template: the base and the number after the highest in use. */
export function suggestNutritionTemplateName(
  baseName: string | null | undefined,
  existingNames: readonly (string | null | undefined)[] = [],
): string {
  const base = baseName?.trim() || "Template";
  const numbered = new RegExp(`^${base.replace(/[\\^$.*+?()[\]{}|/-]/g, "\\$&")}\\s+(\\d+)$`, "i");
  const numbers = existingNames.map((name) => Number(numbered.exec(name?.trim() ?? "")?.[1] ?? 0));
  return `${base} ${(Math.max(0, ...numbers) || existingNames.length) + 1}`;
}

type CalculatorInputs = Omit<CalculatorForm, "name">;

/** A template's description that also contains the calculator's inputs, as JSON. */
export function encodeCalculatorMeta(form: Partial<CalculatorForm>, text = ""): string {
  const calculator: CalculatorInputs = {
    weightKg: fieldText(form.weightKg),
    heightCm: fieldText(form.heightCm),
    ageYears: fieldText(form.ageYears),
    gender: fieldText(form.gender),
    activityLevel: fieldText(form.activityLevel),
    goal: fieldText(form.goal),
    mealsPerDay: fieldText(form.mealsPerDay, "3"),
    snacksPerDay: fieldText(form.snacksPerDay, "1"),
    clientId: fieldText(form.clientId),
  };
  return JSON.stringify({ version: 1, text, calculator });
}

function parsedObject(text: string): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(text);
    return isObject(value) ? value : {};
  } catch {
    return {};
  }
}

interface CalculatorMeta {
  text: string;
  calculator: { [Field in keyof CalculatorInputs]?: unknown } | null;
}

/** The visible part of a description, and the calculator's inputs if it keeps any. */
export function parseCalculatorMeta(description: string | null | undefined): CalculatorMeta {
  if (!description) return { text: "", calculator: null };
  const { version, text, calculator } = parsedObject(description);
  return numberOrZero(version) === 1 && isObject(calculator)
    ? { text: fieldText(text), calculator }
    : { text: description, calculator: null };
}

type StoredInputs = { [Field in keyof CalculatorInputs]?: unknown };

const inputsFrom = (stored: StoredInputs): Omit<CalculatorInputs, "clientId"> => ({
  weightKg: fieldText(stored.weightKg),
  heightCm: fieldText(stored.heightCm),
  ageYears: fieldText(stored.ageYears),
  gender: fieldText(stored.gender) || "male",
  activityLevel: normalizeActivityLevel(stored.activityLevel) || "intermediate",
  goal: fieldText(stored.goal) || "maintenance",
  mealsPerDay: fieldText(stored.mealsPerDay, "3"),
  snacksPerDay: fieldText(stored.snacksPerDay, "1"),
});

export function createFormFromTemplate(template: NutritionPlan | null | undefined): CalculatorForm {
  if (!template) return emptyCreateForm();
  const name = localizedName(template.name);
  const { calculator } = parseCalculatorMeta(template.description);
  if (calculator) return { name, clientId: fieldText(calculator.clientId), ...inputsFrom(calculator) };
  const counts = countMealsAndSnacks(asArray(template.meals).filter((meal) => meal?.dayType === "monday"));
  return {
    ...emptyCreateForm(),
    name,
    mealsPerDay: String(counts.mealsPerDay),
    snacksPerDay: String(counts.snacksPerDay),
  };
}

/** The calculator for a client. Values of the profile override the given fields. */
export function createFormFromProfile(
  reply: Reply<NutritionProfile>,
  fields: Partial<CalculatorForm> = {},
): CalculatorForm {
  const profile = unwrap(reply);
  return { ...emptyCreateForm(), ...fields, ...(profile && inputsFrom(profile)) };
}

export interface TargetPreview {
  bmi: number | null;
  kcal: number;
  protein: number;
  carbs: number;
  fat: number;
  /** Meals and snacks of a day. */
  slots: number;
}

/** The calculator's live preview: zeros while inputs are missing. */
export function previewTargets(form: CalculatorForm): TargetPreview {
  const { gender, activityLevel, goal } = form;
  const weightKg = numberOrZero(form.weightKg);
  const heightCm = numberOrZero(form.heightCm);
  const ageYears = numberOrZero(form.ageYears);
  const tdee =
    gender && activityLevel && goal
      ? calculateTdee(weightKg, heightCm, ageYears, gender, activityLevel)
      : null;
  const targets = tdee ? calculateMacroTargets(tdee, goal, weightKg) : null;
  return {
    bmi: calculateBmi(weightKg, heightCm),
    kcal: targets?.targetCalories ?? 0,
    protein: targets?.targetProteinG ?? 0,
    carbs: targets?.targetCarbsG ?? 0,
    fat: targets?.targetFatG ?? 0,
    slots: Math.max(1, numberOrZero(form.mealsPerDay) || 3) + Math.max(0, numberOrZero(form.snacksPerDay)),
  };
}
