import { failureCode } from "@/data/device/failure-kinds";
import { PlainError } from "@/data/device/plain-error";

// Error messages for users.

/** The server's message, or the fallback for technical ones like "API GET /x failed (500)". */
export function failureText(error: unknown, fallback: string): string {
  const message = (error as Error | null)?.message ?? "";
  return message && !/^API [A-Z]+ \S+ failed|^Request timed out|^(Network request|Failed to) /.test(message)
    ? message
    : fallback;
}

/**
 * For a failed write whose server messages are meant for logs: the message for being offline or of this device, else
 * the screen's own text.
 */
export const offlineTextOr = (error: Error, text: string): string =>
  failureCode(error) === "OFFLINE" || error instanceof PlainError ? error.message : text;
