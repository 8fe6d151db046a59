import type { NotificationTopicId } from "../notification-topics";
import type { CurrentUser } from "../records";

export const GENDERS = ["male", "female", "other"] as const;
export type Gender = (typeof GENDERS)[number];

export const GOALS = ["weightLoss", "maintenance", "muscleGain"] as const;
/** "sportActive" isn't offered here, but staff may have chosen it. */
export type Goal = (typeof GOALS)[number] | "sportActive";

export const LEVELS = ["beginner", "intermediate", "advanced"] as const;
export type Level = (typeof LEVELS)[number];

export const STORAGE_MODES = ["server", "local"] as const;

export const ALLERGENS = [
  "peanut",
  "tree_nut",
  "gluten",
  "lactose",
  "egg",
  "soy",
  "shellfish",
  "sesame",
  "fish",
] as const;

/** The phone's answer to a permission request. `PermissionChoice` adds how the person left the page before that. */
export type PermissionOutcome = "granted" | "denied" | "unsupported" | "error";
export type PermissionChoice = PermissionOutcome | "requested" | "skipped";

export type TopicChoice = Partial<Record<NotificationTopicId, boolean>>;

/** The answers given so far, and the defaults of questions that aren't asked. */
export interface OnboardingAnswers {
  gender?: Gender;
  ageYears?: number;
  heightCm?: number;
  weightKg?: number;
  goal?: Goal;
  level?: Level;
  daysPerWeek?: number;
  minutesPerSession?: number;
  location?: "gym" | "home" | "outdoor";
  /** Ids of the exercise filter's equipment tiles. */
  equipment?: string[];
  dietType?: "normal" | "vegetarian" | "vegan" | "pescatarian" | "halal" | "keto";
  allergies?: (typeof ALLERGENS)[number][];
  cuisines?: string[];
  cookEffort?: "simple" | "medium" | "chef";
  mealsPerDay?: number;
  hasCoach?: boolean;
  dataStorageMode?: (typeof STORAGE_MODES)[number];
  // Not sent with the answers: the topics are saved in the account separately, the two choices stay on the phone.
  notificationsChoice?: PermissionChoice;
  healthChoice?: PermissionChoice;
  notificationTopicsChoice?: TopicChoice;
}

/** The gender has no default: a guess would set wrong targets without anybody noticing. */
export const DEFAULT_ANSWERS: Readonly<OnboardingAnswers> = {
  ageYears: 25,
  heightCm: 175,
  weightKg: 75,
  goal: "maintenance",
  level: "beginner",
  daysPerWeek: 3,
  minutesPerSession: 45,
  location: "gym",
  equipment: [],
  dietType: "normal",
  allergies: [],
  cuisines: [],
  cookEffort: "simple",
  mealsPerDay: 3,
  hasCoach: false,
  dataStorageMode: "server",
};

/** The onboarding's state on the server. */
export interface OnboardingStatus {
  onboardingCompleted?: boolean;
  /** The next one to answer. */
  onboardingStep?: CurrentUser["onboardingStep"];
  answers?: OnboardingAnswers | null;
}
