import { Platform } from "react-native";
import { isLocalStorageMode, LOCAL_MODE, SERVER_MODE } from "@/data/device/storage-mode";
import { relativeFetch } from "@/data/server/relative-fetch";
import { withoutSecrets } from "@/data/server/without-secrets";
import { isHealthKitAvailable } from "@/hooks/health/health-kit";
import { isoNow } from "@/platform/clock";
import { appBuild, appVersion } from "@/platform/device-info";
import { subscribeToVisibility } from "@/platform/lifecycle/visibility";
import { currentRoutePath } from "@/platform/route-memory";
import { captureConsole } from "./console-capture";

type Level = "error" | "warn" | "info";

interface ClientLogEntry {
  level: Level;
  time: string;
  path: string;
  message: string;
}

const MAX_MESSAGE_LENGTH = 2000;
const MAX_ENTRIES = 100;
const BATCH_SIZE = 50;
const SEND_EVERY_MS = 5000;
const PICTURE = /data:image\/[^\s"']+/g;

let installed = false;
let buffer: ClientLogEntry[] = [];

function asText(value: unknown): string {
  if (value instanceof Error) {
    const stack = value.stack?.split("\n").slice(0, 4).join("\n");
    return `${value.name}: ${value.message}${stack ? `\n${stack}` : ""}`;
  }
  if (typeof value === "string") return value;
  try {
    return JSON.stringify(value) ?? String(value);
  } catch {
    return String(value);
  }
}

/** Adds an entry to the platform's log of this app, without secrets and pictures. */
export function remoteLog(level: Level, ...values: unknown[]): void {
  if (!installed) return;
  const message = withoutSecrets(values.map(asText).join(" ").replace(PICTURE, "[picture]")).slice(
    0,
    MAX_MESSAGE_LENGTH,
  );
  const entry = {
    level,
    time: isoNow(),
    path: withoutSecrets(currentRoutePath()),
    message,
  };
  buffer = [...buffer, entry].slice(-MAX_ENTRIES);
}

function sendBatch(): void {
  if (buffer.length === 0) return;
  const entries = buffer.slice(0, BATCH_SIZE);
  buffer = buffer.slice(BATCH_SIZE);
  const device = {
    platform: Platform.OS,
    nativePlugins: "expo",
    webBuild: appBuild(),
    userAgent: `Korvane/${appVersion() ?? ""}`,
  };
  relativeFetch("/api/client-logs", {
    method: "POST",
    headers: { "Content-Type": "application/json" },
    body: JSON.stringify({ entries, device }),
  }).catch(() => undefined);
}

/** Starts to log the console's errors and warnings, and to send the log in batches. */
export function installRemoteLog(): () => void {
  if (installed) return () => undefined;
  installed = true;
  const release = captureConsole((level, values) => remoteLog(level, ...values));
  const timer = setInterval(sendBatch, SEND_EVERY_MS);
  const stopWatching = subscribeToVisibility((visibility) => {
    if (visibility === "hidden") sendBatch();
  });
  remoteLog("info", "App started", {
    healthKitAvailable: isHealthKitAvailable(),
    storageMode: isLocalStorageMode() ? LOCAL_MODE : SERVER_MODE,
  });
  return () => {
    sendBatch();
    clearInterval(timer);
    stopWatching();
    release();
    installed = false;
  };
}
