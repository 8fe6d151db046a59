import type { OptionalCategory } from "../consent";
import type { LocalizedText } from "../records";
import type { Company } from "./records";

// The superadmin's reports about the platform, and an error report as text to be copied.

/** One kind of error, with the number of its occurrences. */
export interface ErrorReportEvent {
  id: string;
  /** Where it was caught. */
  source: string;
  name?: string | null;
  message?: string | null;
  /** The screen, or the path of the request that failed. */
  route?: string | null;
  method?: string | null;
  statusCode?: number | null;
  occurrences: number;
  firstSeenAt?: string | null;
  lastSeenAt?: string | null;
  resolvedAt?: string | null;
  userId?: string | null;
  role?: string | null;
  userAgent?: string | null;
  stack?: string | null;
}

/** Feedback about the app, as it was received. */
export interface ReceivedFeedback {
  id: string;
  kind: string;
  message: string;
  route?: string | null;
  viewport?: string | null;
  locale?: string | null;
  createdAt?: string | null;
  userId?: string | null;
  role?: string | null;
  user?: { name?: string | null; username?: string | null; email?: string | null } | null;
  userAgent?: string | null;
  hasScreenshot?: boolean;
  screenshotUrl?: string | null;
}

/** Statistics of consent, with only the latest choice of each person. */
export interface ConsentAnalytics {
  decidedIdentities?: number;
  totalDecisions?: number;
  acceptAll?: number;
  rejectAll?: number;
  partial?: number;
  marketingAudience?: number;
  optIn?: Partial<Record<OptionalCategory, number>>;
  staleVersion?: number;
  byDay?: { day: string; acceptAll: number; total: number }[];
  byLocale?: { locale: string; total: number; analytics: number; marketing: number }[];
  bySource?: { source: string; count: number }[];
}

export interface SuperadminStats {
  pendingFoods?: number;
  pendingRecipes?: number;
  pendingItems?: { kind: string; id: string; name?: LocalizedText; createdByName?: string | null }[];
  recentCompanies?: Company[];
  totalCompanies?: number;
  companiesThisMonth?: number;
  totalCoaches?: number;
  totalClients?: number;
}

const joined = (parts: readonly unknown[], by = " · ") => parts.filter(Boolean).join(by);

export const errorTitle = ({ name, message }: ErrorReportEvent): string => joined([name, message], ": ");

export const errorUser = ({ userId, role }: ErrorReportEvent): string =>
  userId ? `${role || "?"} · ${userId}` : "—";

export const errorRequest = ({ method, statusCode }: ErrorReportEvent): string =>
  joined([method, statusCode]) || "—";

/** An error report for developers: in English, with the times as they are stored. */
export function errorReportText(report: ErrorReportEvent): string {
  const { method, statusCode, userAgent } = report;
  const route = `${report.route || "—"}${method ? ` (${method})` : ""}`;
  return [
    errorTitle(report),
    `Source: ${report.source}`,
    `Route: ${joined([route, statusCode])}`,
    `Occurrences: ${report.occurrences}`,
    `First seen: ${report.firstSeenAt ?? ""}`,
    `Last seen: ${report.lastSeenAt ?? ""}`,
    `User: ${errorUser(report)}`,
    ...(userAgent ? [`User agent: ${userAgent}`] : []),
    "",
    report.stack || "(no stack trace)",
  ].join("\n");
}
