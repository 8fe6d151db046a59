import { codeVersion } from "@/platform/device-info";
import { onAppEvent } from "@/platform/events";
import { onUncaughtError } from "@/platform/lifecycle/uncaught-errors";
import { currentRoutePath } from "@/platform/route-memory";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { relativeFetch } from "./relative-fetch";
import { withoutSecrets } from "./without-secrets";

interface ClientErrorReport {
  source: string;
  name: string;
  message: string;
  stack: string | null;
  route: string;
  method: string | null;
  statusCode: number | null;
  locale: string | null;
  appVersion?: string;
}

interface Context {
  source?: string;
  route?: string;
  method?: string;
  statusCode?: number;
}

const PATH = "/api/observability/errors";
const PENDING_FATAL_ERROR = "korvane.pendingFatalError";
const ERROR_REPORTS_PER_RUN = 20;
const MESSAGE_LENGTH = 1000;
const STACK_LENGTH = 8000;

const sent = new Set<string>();

/** Reports an error to the platform's log: fire and forget, without duplicates. */
export function reportError(error: unknown, context: Context = {}): void {
  try {
    if (context.source === "request" && !context.statusCode) return;
    const report = describe(error, context);
    if (!report) return;
    const key = `${report.source}|${report.name}|${report.message}`;
    if (sent.has(key) || sent.size >= ERROR_REPORTS_PER_RUN) return;
    sent.add(key);
    send(JSON.stringify(report)).catch(() => undefined);
  } catch {
    // A failure to report must not cause an error of its own.
  }
}

/** Reports the crash that ended the last run, and from now on all uncaught errors and those in rendering. */
export function installGlobalErrorReporting(): () => void {
  sendPendingFatalError().catch(() => undefined);
  const stopHearing = onAppEvent("korvane:undrawn", (error) => reportError(error, { source: "render" }));
  const stopCatching = onUncaughtError((thrown, fatal) => {
    const error = thrown instanceof Error ? thrown : new Error(String(thrown));
    if (fatal) keepForNextStart(error);
    reportError(error, { source: "unhandled" });
  });
  return () => {
    stopHearing();
    stopCatching();
  };
}

function describe(thrown: unknown, context: Context): ClientErrorReport | null {
  const error: { name?: unknown; message?: unknown; stack?: unknown } =
    typeof thrown === "object" && thrown !== null ? thrown : {};
  const message = withoutSecrets(String(error.message ?? thrown ?? "")).slice(0, MESSAGE_LENGTH);
  if (!message) return null;
  return {
    source: context.source ?? "client",
    name: String(error.name || "Error"),
    message,
    stack: typeof error.stack === "string" ? withoutSecrets(error.stack).slice(0, STACK_LENGTH) : null,
    route: withoutSecrets(context.route ?? currentRoutePath()),
    method: context.method ?? null,
    statusCode: context.statusCode ?? null,
    locale: readDeviceItem("korvane.locale"),
    appVersion: codeVersion(),
  };
}

const send = (report: string): Promise<Response> =>
  relativeFetch(PATH, { method: "POST", headers: { "Content-Type": "application/json" }, body: report });

function keepForNextStart(error: Error): void {
  try {
    const report = describe(error, { source: "unhandled" });
    if (report) writeDeviceItem(PENDING_FATAL_ERROR, JSON.stringify(report));
  } catch {
    // The app is going down; there is nothing left to try.
  }
}

async function sendPendingFatalError(): Promise<void> {
  const report = readDeviceItem(PENDING_FATAL_ERROR);
  if (report === null) return;
  const answer = isJson(report) ? await send(report) : null;
  // A newer crash may have taken its place meanwhile.
  if ((!answer || answer.ok) && readDeviceItem(PENDING_FATAL_ERROR) === report)
    writeDeviceItem(PENDING_FATAL_ERROR, null);
}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}
