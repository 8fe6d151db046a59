import type { DayMetricId, DayMetricValues } from "../day/day-metrics";
import type { Numeric, UserRole } from "../records";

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
  /** 0 to 100, or null if no workouts were due: with 0, a new client would seem to have missed them. */
  complianceRate?: number | null;
  workoutsCompleted?: Numeric;
  workoutsTotal?: Numeric;
  followUpIntervalDays?: number | null;
  companyLeftAt?: string | null;
}

/** What a coach sees of a client's day. */
export interface ClientToday {
  /** The share of the day's plan that is done, 0 to 100. */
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

/** A coach's working hours on a day of the week. */
export interface CoachAvailabilityDay {
  /** Its English name. */
  day?: string;
  /** Open spans such as "09:00-12:30"; none when closed. */
  timeSlots?: readonly (string | null)[] | null;
}

/** The link for signing up as a client: the whole address, or a path on the server. */
export interface InviteLink {
  inviteLink?: string | null;
  invitePath?: string | null;
  /** The link of a company's invitation for one client. */
  inviteUrl?: string | null;
  expiresAt?: string | null;
}

interface Figure {
  value?: Numeric;
  /** The change from the previous period, in percent. */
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
  /** Without an id if the bill went to an address without an account. */
  client?: { id?: string | null; name?: string | null } | null;
  metadata?: { clientReportedPaidAt?: string | null } | null;
}

export interface CoachBusinessSummary {
  currency?: string | null;
  /** What all clients owe together. */
  outstanding?: number | null;
  dueBills?: readonly DueBill[] | null;
}

/** A number of sessions sold as a package. */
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
  /** The estimated monthly revenue, in euros. */
  mrr?: Numeric;
  activeClients?: number | null;
  packages?: number | null;
}

/** A client's request to be coached. */
export interface CoachMatch {
  id: string;
  /** In small letters or in capitals. */
  status?: string | null;
  createdAt?: string | null;
  client?: { id?: string; name?: string | null; bio?: string | null } | null;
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

/** A coach in the list of a company. */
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
  /** May also be a role that the app doesn't know. */
  role?: UserRole | (string & {});
  company?: { id?: string; name?: string | null } | null;
  createdAt?: string | null;
}

/** A coach's account as the superadmin sees it. */
export interface DirectoryCoach extends CompanyCoach {
  company?: { id?: string; name?: string | null } | null;
  isCompanyOwner?: boolean | null;
  clientCount?: number | null;
  activeClientCount?: number | null;
}

/** A company as the superadmin sees it. */
export interface DirectoryCompany extends Company {
  owner?: { id?: string; name?: string | null } | null;
}

/** How many of a company's former clients an offer reaches. */
export interface OfferAudience {
  reachableCount?: number | null;
  formerCount?: number | null;
  withoutConsentCount?: number | null;
  recentlyOfferedCount?: number | null;
  /** After an offer, a client gets no other for this number of days. */
  cooldownDays?: number | null;
}

/** A client in the list of a company, with their coach. */
export interface CompanyClient extends CoachClient {
  clientAssignments?:
    | readonly {
        coachId?: string | null;
        coach?: { id?: string; name?: string | null; companyId?: string | null } | null;
      }[]
    | null;
}

/** What a client shares of a day's health. */
export interface SharedDayMetrics {
  /** In the client's order. */
  shared?: DayMetricId[];
  values?: Partial<DayMetricValues> | null;
}

export interface StepsGoal {
  targetSteps?: number | null;
}
