import { ACTIVITY_OPTIONS, GENDER_OPTIONS, GOAL_OPTIONS } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";
import type { CurrentUser } from "@/domain/records";
import type { TextKey } from "@/i18n/translate";

interface Field {
  labelKey: TextKey;
  required?: boolean;
}

interface NumberDetails {
  type: "number";
  unitKey?: TextKey;
  range: readonly [lowest: number, highest: number];
  /** The number of decimals that are stored. */
  decimals: number;
  /** Shown instead of the range. */
  hintKey?: TextKey;
}

interface ChoiceDetails {
  type: "choice";
  options: readonly string[];
  /** The prefix of the options' text keys. */
  optionTexts: "app.auth.profile.gender" | "coach.nutrition.goal" | "coach.nutrition.activity";
}

type UserField = Field & { source: "user"; key: "name" | "phone" | "bio"; type: "text" | "tel" | "textarea" };
type BodyField = Field & { source: "nutrition"; key: keyof NutritionProfile } & (
    | NumberDetails
    | ChoiceDetails
  );

/** A field of the profile that the user can edit. */
export type ProfileField = UserField | BodyField;

interface ProfileFieldGroup {
  titleKey: TextKey;
  fields: readonly ProfileField[];
}

const PERSONAL: ProfileFieldGroup = {
  titleKey: "app.profile.groups.personal",
  fields: [
    { source: "user", key: "name", labelKey: "app.profile.fields.name", type: "text", required: true },
    { source: "user", key: "phone", labelKey: "app.profile.fields.phone", type: "tel" },
    { source: "user", key: "bio", labelKey: "app.profile.fields.bio", type: "textarea" },
  ],
};

/** Always in centimetres and kilograms, whatever units are shown elsewhere. */
const BODY: ProfileFieldGroup = {
  titleKey: "app.profile.groups.body",
  fields: [
    {
      source: "nutrition",
      key: "heightCm",
      labelKey: "app.profile.fields.height",
      type: "number",
      unitKey: "progress.bodyMap.unit",
      range: [100, 250],
      decimals: 0,
    },
    {
      source: "nutrition",
      key: "weightKg",
      labelKey: "app.profile.fields.weight",
      type: "number",
      unitKey: "common.kg",
      range: [30, 300],
      decimals: 1,
      hintKey: "app.profile.hints.weight",
    },
    {
      source: "nutrition",
      key: "ageYears",
      labelKey: "app.profile.fields.age",
      type: "number",
      range: [13, 100],
      decimals: 0,
    },
    {
      source: "nutrition",
      key: "gender",
      labelKey: "app.profile.fields.gender",
      type: "choice",
      options: GENDER_OPTIONS,
      optionTexts: "app.auth.profile.gender",
    },
  ],
};

const GOAL: ProfileFieldGroup = {
  titleKey: "app.profile.groups.goal",
  fields: [
    {
      source: "nutrition",
      key: "goal",
      labelKey: "app.profile.fields.goal",
      type: "choice",
      options: GOAL_OPTIONS,
      optionTexts: "coach.nutrition.goal",
    },
    {
      source: "nutrition",
      key: "activityLevel",
      labelKey: "app.profile.fields.activity",
      type: "choice",
      options: ACTIVITY_OPTIONS,
      optionTexts: "coach.nutrition.activity",
    },
  ],
};

export const PROFILE_FIELD_GROUPS = [PERSONAL, BODY, GOAL] as const;

/** Sent with every change of the nutrition profile, because the server may recalculate what a request leaves out. */
export const NUTRITION_PROFILE_KEYS: readonly (keyof NutritionProfile)[] = [
  "heightCm",
  "weightKg",
  "ageYears",
  "gender",
  "goal",
  "activityLevel",
  "bodyFatPercent",
  "targetCalories",
  "targetProteinG",
  "targetCarbsG",
  "targetFatG",
];

export interface ProfileRecords {
  user: CurrentUser | null;
  nutrition: NutritionProfile | null;
}
