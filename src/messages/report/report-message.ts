import { FEEDBACK_MESSAGE_MAX } from "@/hooks/feedback";

/** In the order in which they are offered. */
export const REPORT_REASONS = ["harassment", "spam", "inappropriate", "other"] as const;
export type ReportReason = (typeof REPORT_REASONS)[number];

interface ConversationReport {
  reason: ReportReason;
  details: string;
  reportedName: string;
  threadKind: "company" | "coach";
  conversationId: string;
}

const NAME_MAX = 100;

/** A report as the platform's team reads it: the same lines in every language. */
export function buildReportMessage(report: ConversationReport): string {
  const { reason, reportedName, threadKind, conversationId } = report;
  // Line breaks in a name could pass for lines of the report.
  const name = reportedName.replace(/\s+/g, " ").trim().slice(0, NAME_MAX);
  const details = report.details.trim();
  const lines = [
    `[Message report] ${reason}`,
    `Reported: ${name} (${threadKind})`,
    `Conversation: ${conversationId}`,
    ...(details ? [`Details: ${details}`] : []),
  ];
  return lines.join("\n").slice(0, FEEDBACK_MESSAGE_MAX);
}
