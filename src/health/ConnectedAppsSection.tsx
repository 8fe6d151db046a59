import { parseTimestamp } from "@/domain/dates";
import { dateFormatFor } from "@/domain/formatters";
import { dateLocaleFor } from "@/i18n/date-locale";
import { useI18n } from "@/i18n/provider";
import type { Translate } from "@/i18n/translate";
import { ConnectionGroup } from "@/ui/ConnectionGroup";
import { ConnectionRow } from "@/ui/ConnectionRow";
import { HealthConnectHeart } from "./HealthConnectHeart";
import { healthPlatformCopy } from "./health-texts";
import { type HealthConnectionView, useHealthConnection } from "./use-health-connection";

const copy = healthPlatformCopy();

interface RowState {
  statusLabel: string;
  actionLabel?: string;
  onAction?: () => void;
}

function rowState(connection: HealthConnectionView, t: Translate, dateLocale: string): RowState {
  const { connect, check } = connection;
  if (connection.isChecking) return { statusLabel: t("settings.connections.checking") };
  if (connection.isInstallNeeded)
    return { statusLabel: t(copy.unsupportedKey), actionLabel: t(copy.installActionKey), onAction: connect };
  if (connection.isUnknown)
    return {
      statusLabel: t("settings.connections.statusUnknown"),
      actionLabel: t("offline.retry"),
      onAction: check,
    };
  if (!connection.isConnected)
    return {
      statusLabel: t("settings.connections.statusNotConnected"),
      actionLabel: t("settings.connections.connect"),
      onAction: connect,
    };
  const lastSync = parseTimestamp(connection.lastSyncAt);
  if (!lastSync) return { statusLabel: t("settings.connections.statusConnected") };
  const format = dateFormatFor(dateLocale, {
    day: "numeric",
    month: "short",
    hour: "2-digit",
    minute: "2-digit",
  });
  return { statusLabel: t("settings.connections.syncedAgo", { time: format.format(lastSync) }) };
}

/** Where health data come from, with the way to connect it. */
export function ConnectedAppsSection() {
  const { t, locale } = useI18n();
  const connection = useHealthConnection();
  return (
    <ConnectionGroup title={t("mobile.signInMethods.healthTitle")}>
      <ConnectionRow
        {...rowState(connection, t, dateLocaleFor(locale))}
        icon={<HealthConnectHeart />}
        name={t(copy.nameKey)}
        isConnected={connection.isConnected}
        isBusy={connection.isConnecting}
      />
    </ConnectionGroup>
  );
}
