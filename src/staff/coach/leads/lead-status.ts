import type { CoachMatch } from "@/domain/staff/records";
import { type Translate, textOr } from "@/i18n/translate";
import type { StatusTone } from "@/ui/staff/lists/StatusPill";

export const LEAD_STATUSES = ["PENDING", "ACCEPTED", "MATCHED", "DECLINED"] as const;

/** The server writes it in large or small letters. */
export const statusOfLead = ({ status }: CoachMatch): string => (status ?? "").toUpperCase();

const TONES: Readonly<Record<string, StatusTone>> = { PENDING: "amber", ACCEPTED: "green", MATCHED: "green" };

export const leadTone = (status: string): StatusTone => TONES[status] ?? "neutral";

/** A status that the app has no words for is shown as it is. */
export const leadStatusLabel = (status: string, t: Translate): string =>
  textOr(t, `coach.leads.status.${status.toLowerCase() || "unknown"}`, status || "—");
