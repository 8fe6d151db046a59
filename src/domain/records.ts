// Records as the server sends them and the device keeps them. Nothing about them is certain: every field may
// be missing, and numbers may arrive as text. Read numbers with `./numbers` and names with `localizedName`.

export type Numeric = number | string | null;

/** A name by language, the JSON text of one, or plain text. */
export type LocalizedText = string | { readonly [language: string]: string | null | undefined } | null;

export type UserRole = "client" | "coach" | "superadmin";

export interface CurrentUser {
  id?: string;
  role?: UserRole;
  name?: string | null;
  email?: string | null;
  username?: string | null;
  image?: string | null;
  phone?: string | null;
  bio?: string | null;
  language?: string | null;
  /** When the account was made. */
  createdAt?: string | null;
  dataStorageMode?: "server" | "local" | null;
  storageChoiceAvailable?: boolean;
  mustMoveToServer?: boolean;
  hasCoach?: boolean;
  coach?: { id?: string; name?: string | null; image?: string | null } | null;
  awaitingCoachApproval?: boolean;
  isCompanyOwner?: boolean;
  companyId?: string | null;
  onboardingCompleted?: boolean;
  onboardingStep?: Numeric;
  privacyPolicyAcceptedAt?: string | null;
  notificationTopics?: Record<string, boolean> | null;
}

export interface LifestyleMetrics {
  energyLevel?: Numeric;
  sleepHours?: Numeric;
  moodScore?: Numeric;
  waterLiters?: Numeric;
  steps?: Numeric;
  stressLevel?: Numeric;
  /** The JSON text of a `DailyLogNotes`; older days hold a plain note. */
  notes?: string | null;
}

export interface DailyLog {
  id?: string;
  logDate?: string;
  trainerNote?: string | null;
  lifestyleMetrics?: LifestyleMetrics | null;
  mealLogs?: MealLog[] | null;
  local?: boolean;
  updatedAt?: string;
}

export interface ActivityEntry {
  id?: string;
  nameKey?: string;
  met?: Numeric;
  durationMin?: Numeric;
  kcal?: Numeric;
  loggedAt?: string;
}

export interface DrinkEntry {
  id?: string;
  /** Negative in the entry that takes back an earlier one. */
  liters?: Numeric;
  loggedAt?: string;
  option?: string;
  /** Cups of caffeine that it added to the day; missing in older entries. */
  cups?: Numeric;
}

export type PeriodFlow = "light" | "medium" | "heavy";

export interface CycleDay {
  period?: boolean;
  flow?: PeriodFlow | null;
}

export interface DailyLogNotes {
  textNote?: string | null;
  workoutDone?: unknown;
  mealsFollowed?: unknown;
  drinksCount?: unknown;
  coffeeCups?: Numeric;
  feelTags?: string[] | null;
  feelNote?: string | null;
  mindfulMinutes?: Numeric;
  cycle?: CycleDay | null;
  activities?: ActivityEntry[] | null;
  drinks?: DrinkEntry[] | null;
}

/** New values of a day. Of the lists, one entry to append, or all drinks to replace. */
export interface DailyLogUpsert
  extends Partial<Omit<LifestyleMetrics, "notes">>,
    Omit<DailyLogNotes, "textNote" | "activities"> {
  date?: string;
  notes?: string | null;
  activityLog?: ActivityEntry;
  drinkLog?: DrinkEntry;
  idempotencyKey?: string;
}

export interface SleepStage {
  stage: string;
  start: string;
  end: string;
}

/** One day of values from the phone's health platform. */
export interface HealthDay {
  date?: string;
  connected?: boolean;
  source?: string | null;
  targetSteps?: Numeric;
  steps?: number;
  activeCalories?: number;
  heartRateAvg?: number;
  floors?: number;
  sleepMinutes?: number;
  distanceKm?: number;
  exerciseMinutes?: number;
  restingHeartRate?: number;
  hrvMs?: number;
  bloodOxygenPercent?: number;
  respiratoryRate?: number;
  vo2Max?: number;
  bodyMassKg?: number;
  bodyFatPercent?: number;
  wristTemperatureCelsius?: number;
  mindfulMinutes?: number;
  waterLiters?: number;
  sleepStart?: string;
  sleepEnd?: string;
  menstrualFlow?: string;
  sleepStages?: SleepStage[];
  /** By field, the latest earlier value with its day. */
  latest?: Record<string, { value?: Numeric; date?: string } | null | undefined> | null;
}

export interface Measurement {
  id?: string;
  clientId?: string;
  date?: string;
  weight?: Numeric;
  /** In place of `weight`, or beside it, in some records. */
  weightKg?: Numeric;
  height?: Numeric;
  bodyFat?: Numeric;
  neck?: Numeric;
  shoulders?: Numeric;
  chest?: Numeric;
  arms?: Numeric;
  waist?: Numeric;
  hips?: Numeric;
  thighs?: Numeric;
  calves?: Numeric;
  notes?: string | null;
  photos?: ProgressPhoto[] | null;
  createdAt?: string;
  updatedAt?: string;
  local?: boolean;
}

export interface ProgressPhoto {
  id?: string;
  url?: string;
  /** "front", "back", "side_left" or "side_right"; missing in old photos of the front. */
  angle?: string | null;
  caption?: string | null;
  uploadedAt?: string;
}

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

/** A library food; its values are those of one serving of `servingSize` grams. */
export interface Food extends MacroFields {
  id?: string;
  name?: LocalizedText;
  brandName?: string | null;
  servingSize?: Numeric;
  servingUnit?: string | null;
  fiber?: Numeric;
  sugar?: Numeric;
  sodium?: Numeric;
  category?: string | null;
  imageUrl?: string | null;
  barcode?: string | null;
  sourceType?: string | null;
  isVerified?: boolean;
  createdById?: string | number | null;
  /** "pending" until a reviewer has seen it. */
  status?: string | null;
  /** How a doubt about it stands, and what gave rise to it. */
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

/** A product of the public database; its energy is that of 100 of its unit. */
export interface Product {
  barcode?: string;
  /** Given once it is a food of the library. */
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
  /** Its name where it has no food of the library. */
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
  /** Of the plans of a client, the "active" one counts. */
  status?: string | null;
  /** Only templates have these two. */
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
  /** Given on the device; tells the item apart from others that read the same. */
  localId?: string;
  name?: string | null;
  category?: string | null;
  /** As estimated, in `unit`. */
  quantity?: Numeric;
  unit?: string | null;
  /** The weight that `nutrition` belongs to. */
  estimatedQuantityGrams?: Numeric;
  nutrition?: (MacroFields & Pick<Food, "fiber" | "sugar" | "sodium">) | null;
  matchedFood?: Food | null;
  pendingFoodItemId?: string | null;
  matchedExistingItem?: boolean;
  isVerified?: boolean;
  /** False for what was left on the plate. */
  eaten?: boolean;
  /** "hidden" for what a photo can't show. */
  visibility?: string | null;
  /** "image", "voice" or "both". */
  detectedBy?: string | null;
  type?: string | null;
  isEstimated?: boolean;
  /** The grams that were eaten. Where they are given, `nutrition` is that of this weight. */
  quantityGrams?: Numeric;
}

/** What the analysis of a meal answers. */
export interface FoodScanResult {
  items?: FoodScanItem[] | null;
  /** Photos only; a description counts against no limit. */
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
  /** Recipes entered as text hold plain texts. */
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
  /** Of its review: "approved", "pending" or "rejected". */
  status?: string | null;
  /** Only they may change it. */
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

export interface Exercise {
  id?: string;
  name?: LocalizedText;
  category?: string | null;
  difficulty?: string | null;
  bodyPart?: string | null;
  target?: string | null;
  secondaryMuscles?: string[] | null;
  equipment?: string | null;
  imageUrl?: string | null;
  gifUrl?: string | null;
  instructions?: unknown;
  description?: LocalizedText;
}

/** One exercise of a person's favourites. */
export interface FavoriteExercise {
  exerciseId?: string;
  exercise?: Exercise | null;
}

/** One planned set. */
export interface SetRow {
  id?: string;
  setNumber?: number;
  weight?: Numeric;
  reps?: Numeric;
  /** Reps in reserve: "0" to "4" or "5+". */
  rir?: string | null;
}

export interface SetTarget {
  weightKg?: Numeric;
  reps?: Numeric;
  rir?: string | null;
}

export interface RoutineExerciseNotes {
  text?: string | null;
  targetWeightKg?: Numeric;
  targetRpe?: Numeric;
  rpe?: Numeric;
  setTargets?: SetTarget[] | null;
}

export interface RepRange {
  min?: Numeric;
  max?: Numeric;
  value?: Numeric;
}

export interface RoutineExercise {
  id?: string;
  localId?: string;
  exerciseId?: string;
  exercise?: Exercise | null;
  /** Of a row that came without its exercise. */
  bodyPart?: string | null;
  sets?: Numeric;
  reps?: Numeric | RepRange | Numeric[];
  duration?: Numeric;
  restSeconds?: Numeric;
  notes?: string | RoutineExerciseNotes | null;
  order?: Numeric;
  dayOfWeek?: Numeric;
  supersetGroupId?: string | null;
  /** Sets planned one by one. Sets saved as a list stand in `notes`: read both with `plannedSets`. */
  setRows?: SetRow[] | null;
  local?: boolean;
}

export interface Routine {
  id?: string;
  programId?: string | null;
  program?: { id?: string } | null;
  orderInProgram?: Numeric;
  name?: LocalizedText;
  description?: string | null;
  coverImage?: string | null;
  durationWeeks?: Numeric;
  daysPerWeek?: Numeric;
  sessionNames?: string[] | Record<string, string> | null;
  isTemplate?: boolean;
  assignedToId?: string | null;
  createdById?: string | null;
  /** Where it comes from; one that says "self" can't be deleted from its program. */
  origin?: string | null;
  exercises?: RoutineExercise[] | null;
  /** What a program says of a day in place of its exercises. */
  _count?: { exercises?: Numeric } | null;
  /** The same in a list of workouts. */
  exerciseCount?: Numeric;
  setsCount?: Numeric;
  createdAt?: string;
  updatedAt?: string;
  version?: number;
  local?: boolean;
}

export interface Program {
  id?: string;
  title?: LocalizedText;
  description?: string | null;
  coverImage?: string | null;
  visibility?: string | null;
  status?: string | null;
  createdById?: string | null;
  createdBy?: { id?: string; name?: string | null } | null;
  canEdit?: boolean;
  routines?: Routine[] | null;
  /** What a list says of a program in place of its days. */
  _count?: { routines?: Numeric } | null;
  createdAt?: string;
  updatedAt?: string;
  local?: boolean;
}

/** One set of a workout. A set without `completed` was done. */
export interface LoggedSet {
  reps?: Numeric;
  weight?: Numeric;
  weightKg?: Numeric;
  rpe?: Numeric;
  completed?: boolean;
}

export interface WorkoutLogExercise {
  id?: string;
  exerciseId?: string;
  exercise?: Exercise | null;
  name?: LocalizedText;
  order?: Numeric;
  bodyPart?: string | null;
  secondaryMuscles?: string[] | null;
  sets?: Numeric;
  setData?: LoggedSet[] | null;
  setRows?: LoggedSet[] | null;
}

export interface WorkoutLog {
  id?: string;
  clientId?: string;
  routineId?: string | null;
  routine?: Pick<Routine, "id" | "name"> | null;
  name?: LocalizedText;
  /** The moment of the workout, not only its day. */
  workoutDate?: string | null;
  completedAt?: string | null;
  createdAt?: string | null;
  date?: string | null;
  status?: string | null;
  isCompleted?: boolean | null;
  /** Minutes. */
  duration?: Numeric;
  rating?: Numeric;
  notes?: string | null;
  exercises?: WorkoutLogExercise[] | null;
  local?: boolean;
}

/** One workout in the history of an exercise, with the sets of that exercise alone. */
export interface ExerciseHistoryRow {
  id?: string | number;
  workoutName?: LocalizedText;
  workoutDate?: string | null;
  setRows?: LoggedSet[] | null;
  setData?: LoggedSet[] | null;
}

/** One row of a coach's list of clients. */
export interface CoachClient {
  id?: string;
  name?: string | null;
  username?: string | null;
  email?: string | null;
  phone?: string | null;
  image?: string | null;
  assignmentId?: string;
  /** Missing for an active client. */
  assignmentStatus?: string | null;
  /** 0 to 100. */
  complianceRate?: number | null;
  workoutsCompleted?: Numeric;
  workoutsTotal?: Numeric;
  followUpIntervalDays?: number | null;
  companyLeftAt?: string | null;
}

/** What a coach sees of a client's day. */
export interface ClientToday {
  /** How much of what is planned for the day, 0 to 100. */
  percentDone?: number | null;
  clientSince?: string | null;
  /** The next follow-up that is booked. */
  nextSession?: { id?: string; scheduledAt?: string } | null;
  meals?: { logged?: Numeric; planned?: Numeric } | null;
  workout?: { isCompleted?: boolean; hasLog?: boolean } | null;
  supplements?: { taken?: Numeric; planned?: Numeric } | null;
  weightKg?: Numeric;
  steps?: Numeric;
  isActiveToday?: boolean;
}

/** A session that a client and a coach have agreed on. */
export interface Appointment {
  id?: string;
  clientId?: string;
  client?: { id?: string; name?: string | null } | null;
  scheduledAt?: string | null;
  /** In minutes. */
  duration?: number | null;
  status?: string;
  sessionType?: "online" | "in_person" | "consultation" | "follow_up" | null;
}

/** A coach's working hours on a day of the week. */
export interface CoachAvailabilityDay {
  /** Its English name. */
  day?: string;
  /** Open spans such as "09:00-12:30"; none when closed. */
  timeSlots?: readonly (string | null)[] | null;
}

/** Where somebody signs up as a client: the whole address, or a path on the server. */
export interface InviteLink {
  inviteLink?: string | null;
  invitePath?: string | null;
  /** Of an invitation into a company, for one client. */
  inviteUrl?: string | null;
  expiresAt?: string | null;
}

interface Figure {
  value?: Numeric;
  /** In percent, against the time before. */
  trend?: Numeric;
}

export interface CoachDashboardStats {
  totalPlayers?: Figure | null;
  activeThisWeek?: { value?: Numeric; percentage?: Numeric } | null;
  /** In percent. */
  complianceRate?: Figure | null;
}

export interface CoachDashboardMessages {
  totalUnread?: number | null;
  messages?: readonly unknown[] | null;
}

/** A bill that a client has yet to pay, as its writer sees it. */
export interface DueBill {
  id: string;
  amount?: number | null;
  currency?: string | null;
  dueDate?: string | null;
  client?: { id?: string; name?: string | null } | null;
}

export interface CoachBusinessSummary {
  currency?: string | null;
  /** What all clients owe together. */
  outstanding?: number | null;
  dueBills?: readonly DueBill[] | null;
}

/** Sessions that a coach sells together. */
export interface CoachPackage {
  id: string;
  name?: string | null;
  sessions?: Numeric;
  /** In euros. */
  price?: Numeric;
  description?: string | null;
  isPopular?: boolean | null;
}

export interface RevenueOverview {
  /** What comes in each month, in euros; an estimate. */
  mrr?: Numeric;
  activeClients?: number | null;
  packages?: number | null;
}

/** Where clients send their money. */
export interface BankDetails {
  accountHolder?: string | null;
  iban?: string | null;
  bic?: string | null;
  bankName?: string | null;
}

/** A client's request to be coached. */
export interface CoachMatch {
  id: string;
  /** In any case of letters. */
  status?: string | null;
  createdAt?: string | null;
  client?: { id?: string; name?: string | null; bio?: string | null } | null;
}

/** What a coach tells everybody who looks for one. */
export interface CoachProfile {
  id?: string;
  name?: string | null;
  image?: string | null;
  coachBio?: string | null;
  coachBrandName?: string | null;
  coachBrandTagline?: string | null;
  /** Keys of `COACH_SPECIALTIES` or a coach's own words. */
  coachSpecialties?: string[] | null;
  /** Codes of `COACH_LANGUAGE_OPTIONS` or a coach's own words. */
  coachLanguages?: string[] | null;
  coachCertifications?: string[] | null;
  /** Addresses of the pictures, by the certificate's name. */
  coachCertificationImages?: Record<string, string> | null;
  coachGallery?: string[] | null;
  coachLocation?: string | null;
  coachSessionMode?: "online" | "in_person" | "hybrid" | null;
  /** In euros. */
  coachPricePerSession?: Numeric;
  /** In years. */
  coachExperience?: Numeric;
  coachRating?: Numeric;
  /** Listed in the directory … */
  coachIsVisible?: boolean | null;
  /** … also outside the coach's own region. */
  isGlobalCoach?: boolean | null;
}

/** A company of the platform; its owner sees it whole. */
export interface Company {
  id?: string;
  name?: string | null;
  email?: string | null;
  phone?: string | null;
  address?: string | null;
  logoUrl?: string | null;
  /** "#" and six digits. */
  accentColor?: string | null;
  accent2Color?: string | null;
  coachCount?: number | null;
  clientCount?: number | null;
  createdAt?: string | null;
  updatedAt?: string | null;
}

/** A coach in the list of a company. */
export interface CompanyDashboardStats {
  totalPlayers?: number | null;
  totalCoaches?: number | null;
  activeAppointmentsThisWeek?: number | null;
  /** New clients by month, the present one at the end. */
  clientGrowth?: readonly { count?: number | null }[] | null;
  coachRows?:
    | readonly {
        id?: string;
        name?: string | null;
        activeClients?: number | null;
        sessionsThisWeek?: number | null;
      }[]
    | null;
}

/** The account at the payment provider that a company's money goes to. */
export interface PaymentsConnectStatus {
  currency?: string | null;
  countryCode?: string | null;
  payoutsEnabled?: boolean | null;
  connectReady?: boolean | null;
  connectAccountId?: string | null;
  stripeConfigured?: boolean | null;
}

export interface CompanyCoach {
  id?: string;
  name?: string | null;
  email?: string | null;
  phone?: string | null;
  /** Keys of `COACH_SPECIALIZATION_KEYS`, joined by ", "; older ones are free text. */
  specialization?: string | null;
  bio?: string | null;
}

/** An account as the superadmin sees it. */
export interface DirectoryUser {
  id?: string;
  name?: string | null;
  email?: string | null;
  phone?: string | null;
  /** Also those that the app has no place for. */
  role?: UserRole | (string & {});
  company?: { id?: string; name?: string | null } | null;
  createdAt?: string | null;
}

/** A coach's account, likewise. */
export interface DirectoryCoach extends CompanyCoach {
  company?: { id?: string; name?: string | null } | null;
  isCompanyOwner?: boolean | null;
  clientCount?: number | null;
  activeClientCount?: number | null;
}

/** A company, likewise. */
export interface DirectoryCompany extends Company {
  owner?: { id?: string; name?: string | null } | null;
}

/** Whom an offer of a company reaches: how many clients, of how many who have left. */
export interface OfferAudience {
  reachableCount?: number | null;
  formerCount?: number | null;
  withoutConsentCount?: number | null;
  recentlyOfferedCount?: number | null;
  /** So long nobody gets another one. */
  cooldownDays?: number | null;
}

/** A client in the list of a company, with whoever coaches them. */
export interface CompanyClient extends CoachClient {
  clientAssignments?:
    | readonly {
        coachId?: string | null;
        coach?: { id?: string; name?: string | null; companyId?: string | null } | null;
      }[]
    | null;
}

/** When muscles were last trained: ISO times by recovery group, `lastTrained` also by body part. */
export interface MusculatureStatus {
  lastTrained: Record<string, string>;
  lastTrainedPrimary: Record<string, string>;
  lastTrainedSecondary: Record<string, string>;
}
