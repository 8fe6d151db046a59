import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { formatMoment } from "@/domain/staff/formats";
import { useSyncCompanyData } from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Panel } from "@/ui/staff/Panel";
import { SectionLabel } from "@/ui/staff/SectionLabel";
import { Text } from "@/ui/Text";

const ITEMS = [
  "company.settings.sync.itemBilling",
  "company.settings.sync.itemCoaches",
  "company.settings.sync.itemClients",
  "company.settings.sync.itemStats",
] as const;

/** Refetches all data of the company, for when something looks out of date. */
export function CompanySyncSection() {
  const { t, locale } = useI18n();
  const [syncedAt, setSyncedAt] = useState<string | null>(null);
  const { mutate, isPending, isSuccess, error } = useSyncCompanyData();
  return (
    <>
      <Text tone="secondary" className="text-14">
        {t("company.settings.sync.hint")}
      </Text>
      <Panel title={t("company.settings.sync.heading")}>
        <View className="gap-2">
          <SectionLabel>{t("company.settings.sync.lastSynced")}</SectionLabel>
          <Text className="text-15">
            {syncedAt ? formatMoment(syncedAt, locale) : t("company.settings.sync.never")}
          </Text>
        </View>
        <View className="gap-4">
          {ITEMS.map((item) => (
            <Text key={item} tone="secondary" className="text-14">
              {`• ${t(item)}`}
            </Text>
          ))}
        </View>
        <View className="flex-row flex-wrap items-center gap-10">
          <AdminButton
            variant="primary"
            startIcon="ph-arrows-clockwise"
            disabled={isPending}
            onPress={() => mutate(undefined, { onSuccess: (answer) => setSyncedAt(answer.syncedAt) })}
          >
            {t(isPending ? "company.settings.sync.syncing" : "company.settings.sync.syncNow")}
          </AdminButton>
          {isSuccess ? (
            <Text tone="brand" aria-live="polite" className="font-medium text-13">
              {t("company.settings.sync.done")}
            </Text>
          ) : null}
        </View>
        {error ? (
          <Text role="alert" tone="inherit" className="text-14 text-m-error">
            {failureText(error, t("company.settings.sync.error"))}
          </Text>
        ) : null}
      </Panel>
    </>
  );
}
