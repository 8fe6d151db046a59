import { failureCode } from "@/data/device/failure-kinds";

/** What to say of a failed write whose server speaks for logs: that there is no connection, else the screen's own text. */
export const offlineOr = (error: Error, text: string): string =>
  failureCode(error) === "OFFLINE" ? error.message : text;
