import type { Conversation } from "@/domain/messages/records";
import type { Translate } from "@/i18n/translate";

/** How a thread is called everywhere: by the gym, or by who is on the other side. */
export function threadDisplayName(conversation: Conversation | null | undefined, t: Translate): string {
  const { companyId, company, otherUser } = conversation ?? {};
  if (companyId) return company?.name || otherUser?.name || t("app.messages.companyThreadLabel");
  return otherUser?.name || t("app.messages.coachFallback");
}
