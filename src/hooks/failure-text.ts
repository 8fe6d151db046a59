import { failureCode } from "@/data/device/failure-kinds";

// What a person reads of a failure.

/** The server's own words, else the fallback: "API GET /x failed (500)" is nothing for a person. */
export function failureText(error: unknown, fallback: string): string {
  const message = (error as Error | null)?.message ?? "";
  return message && !/^API [A-Z]+ \S+ failed|^Request timed out|^(Network request|Failed to) /.test(message)
    ? message
    : fallback;
}

/** What to say of a failed write whose server speaks for logs: that there is no connection, else the screen's own text. */
export const offlineOr = (error: Error, text: string): string =>
  failureCode(error) === "OFFLINE" ? error.message : text;
