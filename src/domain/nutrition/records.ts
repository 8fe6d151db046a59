import type { Listed, LocalizedText, Numeric } from "../records";

export interface Macros {
  calories: number;
  protein: number;
  carbs: number;
  fat: number;
}

export interface MacroFields {
  calories?: Numeric;
  protein?: Numeric;
  carbs?: Numeric;
  fat?: Numeric;
}

/**
 * A library food; its values are those of one serving. `servingSize` is its weight in grams, or counts pieces or cups:
 * `referenceServingGrams` tells them apart.
 */
export interface Food extends MacroFields {
  id?: string;
  name?: LocalizedText;
  brandName?: string | null;
  servingSize?: Numeric;
  servingUnit?: string | null;
  fiber?: Numeric;
  sugar?: Numeric;
  /** In milligrams. */
  sodium?: Numeric;
  category?: string | null;
  imageUrl?: string | null;
  barcode?: string | null;
  sourceType?: string | null;
  isVerified?: boolean;
  createdById?: string | number | null;
  /** "pending" until a reviewer has seen it. */
  status?: string | null;
  /** If its values were reported as wrong: the reviewer's decision, and the reason of the report. */
  reviewStatus?: string | null;
  flagReason?: string | null;
  flaggedAt?: string | null;
  /** The language that it was added in. */
  locale?: string | null;
  dietaryType?: unknown;
  /** Other names by which a scan finds it. */
  keywords?: string | null;
  /** The name under which a search has found it. Never stored. */
  displayName?: string;
}

/** A product of the public database; its energy is per 100 of its `servingUnit`. */
export interface Product {
  barcode?: string;
  /** Set once the product is in the library. */
  foodId?: string | null;
  name?: LocalizedText;
  brandName?: string | null;
  calories?: Numeric;
  servingUnit?: string | null;
  /** The size of the pack, in words. */
  quantity?: string | null;
  imageUrl?: string | null;
}

export interface LoggedFood extends MacroFields {
  id?: string;
  foodId?: string | null;
  food?: Food | null;
  quantity?: Numeric;
  unit?: string | null;
  /** The food's name if it isn't in the library. */
  notes?: string | null;
}

export interface MealLog {
  id?: string;
  mealTiming?: string | null;
  /** The name that the meal shows. */
  notes?: string | null;
  /** "approved", "pending_review", "pending_sync" or "rejected". */
  status?: string | null;
  loggedAt?: string;
  createdAt?: string;
  foods?: LoggedFood[] | null;
  local?: boolean;
}

export type WeekDayType = "monday" | "tuesday" | "wednesday" | "thursday" | "friday" | "saturday" | "sunday";

export type DayType = WeekDayType | "everyday";

export interface PlanMealFood extends MacroFields {
  id?: string;
  localId?: string;
  foodId?: string | null;
  food?: Food | null;
  quantity?: Numeric;
  unit?: string | null;
  pending?: boolean;
}

export interface PlanMeal {
  id?: string;
  localId?: string;
  name?: string | null;
  mealKey?: string | null;
  dayType?: string | null;
  mealTiming?: string | null;
  targetCalories?: Numeric;
  targetProtein?: Numeric;
  targetCarbs?: Numeric;
  targetFat?: Numeric;
  notes?: string | null;
  foods?: PlanMealFood[] | null;
}

export interface NutritionPlan {
  id?: string;
  localId?: string;
  name?: LocalizedText;
  description?: string | null;
  clientId?: string | null;
  coachId?: string | null;
  /** Only a client's "active" plan counts. */
  status?: string | null;
  /** `durationWeeks` and `daysPerWeek` are given for templates only. */
  durationWeeks?: Numeric;
  daysPerWeek?: Numeric;
  startDate?: string | null;
  endDate?: string | null;
  notes?: string | null;
  isActive?: boolean;
  createdAt?: string;
  updatedAt?: string;
  targetCalories?: Numeric;
  targetProtein?: Numeric;
  targetCarbs?: Numeric;
  targetFat?: Numeric;
  meals?: PlanMeal[] | null;
}

export interface AdherenceRecord {
  planMealFoodId: string;
  status: "accepted" | "skipped";
  mealLogId?: string | null;
}

export interface AdherenceDay {
  logDate?: string;
  planId?: string | null;
  records?: AdherenceRecord[] | null;
}

export interface NutritionProfile {
  weightKg?: Numeric;
  heightCm?: Numeric;
  ageYears?: Numeric;
  gender?: string | null;
  goal?: string | null;
  activityLevel?: string | null;
  bodyFatPercent?: Numeric;
  targetCalories?: Numeric;
  targetProteinG?: Numeric;
  targetCarbsG?: Numeric;
  targetFatG?: Numeric;
  mealsPerDay?: Numeric;
  snacksPerDay?: Numeric;
  targetSteps?: Numeric;
  coachName?: string | null;
}

/** One food that the analysis of a meal has found. */
export interface FoodScanItem {
  /** Set on the device, to tell apart items that are otherwise equal. */
  localId?: string;
  name?: string | null;
  category?: string | null;
  /** As estimated, in `unit`. */
  quantity?: Numeric;
  unit?: string | null;
  /** The weight that `nutrition` belongs to. */
  estimatedQuantityGrams?: Numeric;
  nutrition?: (MacroFields & Pick<Food, "fiber" | "sugar" | "sodium">) | null;
  /** With all fields: without `calories` and `sourceType`, a serving of "1 piece" may be taken for one gram. */
  matchedFood?: Food | null;
  pendingFoodItemId?: string | null;
  matchedExistingItem?: boolean;
  isVerified?: boolean;
  /** False for what was left on the plate. */
  eaten?: boolean;
  /** "hidden" for an ingredient that can't be seen in a photo. */
  visibility?: string | null;
  /** "image", "voice" or "both". */
  detectedBy?: string | null;
  type?: string | null;
  isEstimated?: boolean;
  /** The eaten grams. If set, `nutrition` refers to this weight. */
  quantityGrams?: Numeric;
}

/** The result of a meal's analysis. */
export interface FoodScanResult {
  items?: FoodScanItem[] | null;
  /** For photos only; descriptions have no limit. */
  remainingScansToday?: number | null;
  dailyScanLimit?: number | null;
}

export interface RecipeIngredient extends MacroFields {
  foodId?: string | null;
  name?: LocalizedText;
  quantity?: Numeric;
  unit?: string | null;
  servingSize?: Numeric;
  imageUrl?: string | null;
}

export interface Recipe extends MacroFields {
  id?: string;
  title?: string | null;
  description?: string | null;
  category?: string | null;
  difficulty?: string | null;
  cuisine?: string | null;
  totalTime?: Numeric;
  servings?: Numeric;
  /** Recipes entered as text contain plain strings. */
  ingredients?: (RecipeIngredient | string)[] | null;
  instructions?: ({ step?: Numeric; text?: string | null } | string)[] | null;
  imageUrl?: string | null;
  isPrivate?: boolean;
  status?: string | null;
}

export interface Supplement {
  id?: string;
  name?: LocalizedText;
  brand?: string | null;
  category?: string | null;
  dosage?: string | null;
  timing?: string | null;
  /** "capsule", "powder" and the like. */
  form?: string | null;
  /** "coach" where a coach made it; else it comes from the catalogue. */
  type?: string | null;
  description?: LocalizedText;
  imageUrl?: string | null;
  calories?: Numeric;
  protein?: Numeric;
  carbs?: Numeric;
  fat?: Numeric;
  /** The review status: "approved", "pending" or "rejected". */
  status?: string | null;
  /** Only its creator may change it. */
  createdById?: string | null;
}

export interface PlanSupplement {
  id?: string;
  supplementId?: string;
  supplement?: Supplement | null;
  dosage?: string | null;
  timing?: string | null;
  notes?: string | null;
}

/** A coach's supplement plan, to be given to clients. */
export interface SupplementTemplate {
  id?: string;
  name?: string | null;
  description?: string | null;
  supplements?: PlanSupplement[] | null;
  /** How many clients it was given to. */
  usageCount?: Numeric;
}

export interface SupplementLog {
  id?: string;
  supplementId?: string;
  supplement?: Supplement | null;
  dosage?: string | null;
  notes?: string | null;
  takenAt?: string;
  pending?: boolean;
}

/** Search results. Some responses call the list `foods`. */
export interface FoodPage extends Listed<Food> {
  foods?: Food[] | null;
  hasMore?: boolean;
  /** The corrected spelling of the search text. */
  correctedQuery?: string | null;
}

/** Foods that are offered before anything is typed. */
export interface OfferedFoods {
  /** "popular" and the like. */
  sectionKey?: string;
  foods?: Food[] | null;
}

/** Common foods, as suggestions for a device that has fetched none yet. */
export interface FoodPack {
  foods?: Food[] | null;
  version?: unknown;
}

export interface RecipeList {
  recipes?: Recipe[] | null;
  total?: number | null;
}

export interface SupplementList {
  supplements?: Supplement[] | null;
  total?: number | null;
}
