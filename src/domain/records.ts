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
  /** The next one of `ONBOARDING_STEPS` to answer. */
  onboardingStep?: string | null;
  privacyPolicyAcceptedAt?: string | null;
  notificationTopics?: Record<string, boolean> | null;
}

/** A session that a client and a coach have agreed on. */
export interface Appointment {
  id?: string;
  clientId?: string;
  client?: { id?: string; name?: string | null } | null;
  coach?: { id?: string; name?: string | null } | null;
  scheduledAt?: string | null;
  /** In minutes. */
  duration?: number | null;
  status?: string;
  sessionType?: "online" | "in_person" | "consultation" | "follow_up" | null;
}

/** Where clients send their money. */
export interface BankDetails {
  accountHolder?: string | null;
  iban?: string | null;
  bic?: string | null;
  bankName?: string | null;
}

/** A coach's public profile. */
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
  /** Whether the coach is listed in the directory of coaches. */
  coachIsVisible?: boolean | null;
  /** Whether the directory lists the coach outside their own region, too. */
  isGlobalCoach?: boolean | null;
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

/** The directory of coaches as a client sees it. */
export interface CoachDirectory {
  coaches?: CoachProfile[] | null;
  likedCoachIds?: string[] | null;
  /** Whether the client has a coach, or waits for one's answer ("pending"). */
  existingCoachStatus?: { status?: string } | null;
}

/** Whether a present or former company may send offers. */
export interface CompanyOffersConsent {
  /** The company that the client is or was with. */
  company?: { name?: string | null } | null;
  accepted?: boolean;
}

/** An entry of the inbox. */
export interface InboxNotification {
  id?: string;
  type?: string;
  title?: string | null;
  body?: string | null;
  relatedId?: string | null;
  isRead?: boolean;
  readAt?: string | null;
  createdAt?: string;
}

/** Records with their total number: the list may hold only the first of them. */
export interface Listed<Row> {
  data?: Row[] | null;
  total?: number | null;
}
