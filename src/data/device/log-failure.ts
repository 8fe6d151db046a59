import { OtherTabError } from "@/platform/storage/other-tab-error";
import { reportError } from "../server/error-reports";
import { failureCode, failureStatus, isLostConnection, isUnauthorizedError } from "./failure-kinds";
import { isDiskFull } from "./full-disk";
import { PlainError } from "./plain-error";

/** A frame of a stack: "at send (index.js:1:2)", or "send@index.js:1:2" in Firefox and Safari. */
const FRAME = /(^\s+at .*|@\S+):\d+:\d+\)?$/;

const logged = new Set<string>();

/**
 * Logs why a job in the background failed, once for each cause: on the console, from where the remote log takes it. An
 * error that is no response is a bug of the app, and goes into the error reports as well. The error's message is left
 * out, since it may quote what somebody has entered.
 *
 *     logFailure("[messages] sending failed:", error);
 */
export function logFailure(what: string, error: unknown): void {
  // These end by themselves: with a better connection, the next sign-in, or in the other browser tab.
  if (isLostConnection(error) || isUnauthorizedError(error) || error instanceof OtherTabError) return;
  // Users are told themselves: the phone is full, or they have closed a question.
  if (error instanceof PlainError || isDiskFull(error)) return;
  const { name = "Error", stack } = Object(error) as Partial<Error>;
  const frames = String(stack)
    .split("\n")
    .filter((line) => FRAME.test(line));
  const status = failureStatus(error);
  const place = status === 0 && frames[0]?.trim();
  const line = [what, status || name, failureCode(error), place].filter(Boolean).join(" ");
  if (logged.has(line)) return;
  logged.add(line);
  console.error(line);
  if (status === 0) reportError({ name, message: line, stack: frames.join("\n") });
}
