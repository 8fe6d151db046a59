import { failureCode } from "@/data/device/failure-kinds";
import { authClient } from "@/data/server/auth-client";
import type { Translate } from "@/i18n/translate";

const ALREADY_USED = ["SOCIAL_ACCOUNT_ALREADY_LINKED", "ACCOUNT_ALREADY_LINKED_TO_DIFFERENT_USER"];
const NOT_ALLOWED = ["LINKING_NOT_ALLOWED", "LINKING_DIFFERENT_EMAILS_NOT_ALLOWED"];

/** The providers linked to the signed-in account. Empty if they can't be read: linking again does no harm. */
export async function readLinkedProviderIds(): Promise<string[]> {
  try {
    const { data } = await authClient.listAccounts();
    return (data ?? []).map(({ providerId }) => providerId);
  } catch {
    return [];
  }
}

export function linkErrorMessage(error: unknown, provider: string, t: Translate): string {
  const code = failureCode(error) ?? "";
  if (ALREADY_USED.includes(code)) return t("mobile.signInMethods.alreadyUsed", { provider });
  if (NOT_ALLOWED.includes(code)) return t("mobile.signInMethods.notAllowed");
  return t("mobile.signInMethods.failed", { provider });
}
