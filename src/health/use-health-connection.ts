import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { useRead } from "@/hooks/core/read";
import { type HealthSyncOutcome, readAppleHealthStatus } from "@/hooks/health/health-sync";
import { useI18n } from "@/i18n/provider";
import type { TextKey } from "@/i18n/translate";
import {
  isHealthConnectReady,
  openHealthConnectInstallPage,
  openHealthConnectPermissionSettings,
} from "@/platform/health-connect";
import { notice } from "@/platform/notice";
import { connectHealthByButton } from "./auto-sync";
import { healthPlatformCopy } from "./health-texts";

// Background syncs invalidate everything below the first two parts.
const STATE = ["integrations", "health", "connection"];

// The person may come back from installing the store or from its settings.
const ALWAYS = { refetchOnMount: "always", refetchOnWindowFocus: "always" } as const;

async function readStatus(): Promise<{ isConnected: boolean | null; lastSyncAt: string | null }> {
  const { connected, lastSyncAt, failure } = await readAppleHealthStatus();
  if (failure) throw failure;
  return { isConnected: connected, lastSyncAt };
}

const copy = healthPlatformCopy();

type Success = "synced" | "empty";
const isSuccess = (outcome: HealthSyncOutcome): outcome is Success =>
  outcome === "synced" || outcome === "empty";

interface Failure {
  text: TextKey;
  action?: { text: TextKey; run: () => void };
}

const FAILURES: Readonly<Record<Exclude<HealthSyncOutcome, Success>, Failure>> = {
  unsupported: {
    text: copy.unsupportedKey,
    action: { text: copy.installActionKey, run: openHealthConnectInstallPage },
  },
  denied: {
    text: copy.deniedKey,
    action: { text: copy.openSettingsActionKey, run: openHealthConnectPermissionSettings },
  },
  error: { text: copy.daySyncFailedKey },
};

export interface HealthConnectionView {
  isChecking: boolean;
  isConnected: boolean;
  /** Certainly not connected, so that the app may suggest it. */
  isUnconnected: boolean;
  /** The status couldn't be read, and there is no earlier one: `check` retries. */
  isUnknown: boolean;
  /** The phone's health store has to be installed or updated first. */
  isInstallNeeded: boolean;
  isConnecting: boolean;
  lastSyncAt: string | null;
  /** Asks for access and syncs, or opens the page where the store can be installed. Shows the outcome itself. */
  connect: () => Promise<void>;
  check: () => void;
}

/** The link to the phone's health store, as screens show it. */
export function useHealthConnection(): HealthConnectionView {
  const client = useQueryClient();
  const { t } = useI18n();
  const [isConnecting, setIsConnecting] = useState(false);

  const store = useRead([...STATE, "store"], isHealthConnectReady, ALWAYS);
  const status = useRead(STATE, readStatus, ALWAYS);
  const refetch = () => Promise.all([store.refetch(), status.refetch()]);

  const known = status.data?.isConnected ?? null;
  const isInstallNeeded = store.data === false;
  const isConnected = known === true && store.data === true;
  const isChecking = store.data === undefined || (known === null && !status.isError);
  const isUnknown = known === null && !isChecking;

  const showOutcome = (outcome: HealthSyncOutcome) => {
    if (isSuccess(outcome)) {
      notice.success(t(copy.syncedKey));
      return;
    }
    const { text, action } = FAILURES[outcome];
    notice.error(t(text), action && { action: { label: t(action.text), onClick: action.run } });
  };

  const connect = async () => {
    if (isInstallNeeded) return openHealthConnectInstallPage();
    setIsConnecting(true);
    const outcome = await connectHealthByButton();
    showOutcome(outcome);
    await refetch();
    setIsConnecting(false);
    // Every screen shows some of these values.
    if (isSuccess(outcome)) await client.invalidateQueries();
  };

  return {
    isChecking,
    isConnected,
    isUnconnected: !isChecking && !isUnknown && !isConnected,
    isUnknown,
    isInstallNeeded,
    isConnecting,
    lastSyncAt: status.data?.lastSyncAt ?? null,
    connect,
    check: () => void refetch(),
  };
}
