import type { TextKey, Translate } from "@/i18n/translate";
import { notice } from "@/platform/notice";

interface Failure {
  message?: string;
  code?: string | null;
  status?: number;
}

const MESSAGES: readonly [part: string, key: TextKey][] = [
  ["COACH_AI_FOOD_DISABLED", "app.searchSheet.aiFoodPermissionDenied"],
  ["AI_SCAN_DAILY_LIMIT", "app.searchSheet.scan.dailyLimit"],
  ["AI_DAILY_LIMIT_REACHED", "mobile.hybridScan.dailyAiLimit"],
  ["AI_NOT_CONFIGURED", "mobile.hybridScan.notConfigured"],
  ["SCAN_UNREADABLE", "mobile.hybridScan.unreadable"],
  ["(429)", "app.searchSheet.scan.rateLimited"],
];
const USUAL_LIMIT = "20";

/** Shows why a meal couldn't be analysed. The server sends the reason in the code or in the message. */
export function toastFoodScanFailure(failure: unknown, t: Translate, isDescription = false): void {
  const { message = "", code, status } = (failure ?? {}) as Failure;
  const text = `${message} ${code ?? ""} (${status ?? ""})`;
  const [, known] = MESSAGES.find(([part]) => text.includes(part)) ?? [];
  const [, count = USUAL_LIMIT] = /\(\s*(\d+)\s*per day\s*\)/i.exec(text) ?? [];
  notice.error(t(known ?? withoutReason(code, isDescription), { count }));
}

function withoutReason(code: string | null | undefined, isDescription: boolean): TextKey {
  if (code === "OFFLINE") return "mobile.hybridScan.offline";
  return isDescription || code === "TIMEOUT"
    ? "app.searchSheet.scan.lookupError"
    : "app.searchSheet.scan.scanError";
}
