import { useEffect } from "react";
import { View } from "react-native";
import { OPTIONAL_CATEGORY_IDS } from "@/domain/consent";
import { syncConsentFromServer, useConsent } from "@/hooks/consent";
import { useStoragePressure } from "@/hooks/storage/offline-storage";
import { useDataStorageMode } from "@/hooks/storage/storage-mode";
import { useI18n } from "@/i18n/provider";
import { FeedbackSheet } from "../help/FeedbackSheet";
import { MoreRow } from "../MoreRow";
import { MoreSection } from "../MoreSection";
import { CompanyOffersToggleRow } from "../privacy/CompanyOffersToggleRow";
import { CookiePreferencesSheet } from "../privacy/CookiePreferencesSheet";
import { useTabSheet } from "../use-tab-sheet";

interface MoreSettingsRowsProps {
  onOpenConnectedApps: () => void;
  onOpenOfflineData: () => void;
  onOpenDataStorage: () => void;
  onOpenPrivacy: () => void;
  onOpenLearn: () => void;
  /** For clients without a coach. */
  onFindCoach?: () => void;
}

function PressureDot() {
  const { t } = useI18n();
  return (
    <View
      accessible
      accessibilityLabel={t("app.logSheet.storage.pressureWarning")}
      className="size-8 rounded-full bg-m-primary"
    />
  );
}

/** The settings for data and privacy, and where to get help. */
export function MoreSettingsRows({
  onOpenConnectedApps,
  onOpenOfflineData,
  onOpenDataStorage,
  onOpenPrivacy,
  onOpenLearn,
  onFindCoach,
}: MoreSettingsRowsProps) {
  const { t } = useI18n();
  const { choices } = useConsent();
  const { high: isDiskAlmostFull } = useStoragePressure();
  const { isLocal, storageChoiceAvailable } = useDataStorageMode();
  // In device-only mode the backups have to be reachable, even while the server can't tell whether there is a choice.
  const hasDataStorage = storageChoiceAvailable || isLocal;
  const { sheet, show, close } = useTabSheet<"cookies" | "help">();
  useEffect(() => void syncConsentFromServer(), []);

  const total = OPTIONAL_CATEGORY_IDS.length;
  const accepted = OPTIONAL_CATEGORY_IDS.filter((id) => choices[id]).length;
  return (
    <>
      <MoreSection title={t("app.more.groups.data")}>
        <MoreRow
          icon="ph-plugs-connected"
          title={t("app.more.connectedApps")}
          onPress={onOpenConnectedApps}
        />
        <MoreRow
          icon="ph-cloud-arrow-down"
          title={t("app.more.offlineData")}
          trailing={isDiskAlmostFull ? <PressureDot /> : undefined}
          onPress={onOpenOfflineData}
          divider={hasDataStorage}
        />
        {hasDataStorage ? (
          <MoreRow
            icon="ph-database"
            title={t("app.more.dataStorage.title")}
            value={t(isLocal ? "app.more.groups.onDevice" : "app.more.groups.onServer")}
            onPress={onOpenDataStorage}
            divider={false}
          />
        ) : null}
        <CompanyOffersToggleRow />
      </MoreSection>
      <MoreSection title={t("app.more.groups.support")}>
        {onFindCoach ? (
          <MoreRow icon="ph-chalkboard-teacher" title={t("findCoach.title")} onPress={onFindCoach} />
        ) : null}
        <MoreRow icon="ph-question" title={t("app.more.help")} onPress={() => show("help")} />
        <MoreRow icon="ph-graduation-cap" title={t("app.more.learn")} onPress={onOpenLearn} />
        <MoreRow
          icon="ph-cookie"
          title={t("consent.settings.title")}
          subtitle={t("consent.settings.summary", { accepted, total })}
          onPress={() => show("cookies")}
        />
        <MoreRow
          icon="ph-shield-check"
          title={t("app.more.privacy")}
          onPress={onOpenPrivacy}
          divider={false}
        />
      </MoreSection>
      <CookiePreferencesSheet open={sheet === "cookies"} onClose={close} />
      <FeedbackSheet open={sheet === "help"} onClose={close} title={t("app.more.help")} />
    </>
  );
}
