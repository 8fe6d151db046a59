import { translateOutsideReact } from "@/i18n/locale";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import { failureCode } from "./failure-kinds";
import { PlainError } from "./plain-error";

// Error messages for users.

const otherTabText = () => translateOutsideReact("app.device.otherTab");

/** The server's message, or the fallback for technical ones like "API GET /x failed (500)". */
export function failureText(error: unknown, fallback: string): string {
  if (error instanceof OtherTabError) return otherTabText();
  const message = (error as Error | null)?.message ?? "";
  return message && !/^API [A-Z]+ \S+ failed|^Request timed out|^(Network request|Failed to) /.test(message)
    ? message
    : fallback;
}

/** For failed queries (`failures` of `useQueryStatus`): the message for another tab, else the screen's own text. */
export const loadFailureText = (failures: Partial<Record<string, Error>>, text: string): string =>
  Object.values(failures).some((error) => error instanceof OtherTabError) ? otherTabText() : text;

/**
 * For a failed write whose server messages are meant for logs: the message for being offline or of this device, else
 * the screen's own text.
 */
export function offlineTextOr(error: Error, text: string): string {
  if (error instanceof OtherTabError) return otherTabText();
  return failureCode(error) === "OFFLINE" || error instanceof PlainError ? error.message : text;
}
