import { router, useLocalSearchParams } from "expo-router";
import { View } from "react-native";
import { normalizeProgressSection, type ProgressSection } from "@/domain/day/progress-sections";
import { later, UsedLater } from "@/frame/later";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { ConnectedAppsSection } from "@/health/ConnectedAppsSection";
import { useI18n } from "@/i18n/provider";
import { MoreRow } from "@/more/MoreRow";
import { MoreSection } from "@/more/MoreSection";
import { ProgressLoadingFallback } from "@/progress/ProgressLoadingFallback";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";
import { TabStandIn } from "./TabStandIn";

const progress = later(async () => (await import("@/progress/ProgressShell")).ProgressShell);

const showSection = (section: ProgressSection) =>
  router.setParams({ section: normalizeProgressSection(section, "client") });

function OwnProgress({ clientId }: { clientId: string }) {
  const { section } = useLocalSearchParams();
  const { set } = useShellActions();
  const props = {
    clientId,
    section: normalizeProgressSection(typeof section === "string" ? section : null, "client"),
    onSectionChange: showSection,
    showHeading: false,
    actions: {
      onLogWeight: () => set("dialog", "weight"),
      onLogMeasurement: () => set("dialog", "measure"),
      onAddPhoto: () => set("dialog", "photo"),
      onStartWorkout: () => set("sheet", "workoutTemplates"),
      onQuickLog: () => openLogSheet({ k: "menu" }),
    },
  };
  return <UsedLater part={progress} props={props} meanwhile={<ProgressLoadingFallback />} />;
}

/** Holds the place of the More tab: how far the client has come, what is new, and the way out. */
export function MoreTabStandIn() {
  const { t } = useI18n();
  const { set, onLogout } = useShellActions();
  const { me } = useShellFacts();
  return (
    <TabStandIn tab="more">
      <View className="gap-22">
        {me?.id ? <OwnProgress clientId={me.id} /> : null}
        <MoreSection title={t("app.more.groups.preferences")}>
          <MoreRow icon="ph-ruler" title={t("app.more.unitsTitle")} onPress={() => set("sheet", "units")} />
          <MoreRow
            icon="ph-translate"
            title={t("app.more.languageTitle")}
            onPress={() => set("sheet", "language")}
          />
          <MoreRow
            icon="ph-moon"
            title={t("app.more.appearanceTitle")}
            onPress={() => set("sheet", "appearance")}
            divider={false}
          />
        </MoreSection>
        <ConnectedAppsSection />
        <ListGroup>
          <ListGroupRow className="min-h-56" onPress={() => set("sheet", "notifications")}>
            <Text>{t("app.more.notifications")}</Text>
          </ListGroupRow>
          <ListGroupRow className="min-h-56" onPress={onLogout}>
            <Text tone="error">{t("app.more.signOut")}</Text>
          </ListGroupRow>
        </ListGroup>
      </View>
    </TabStandIn>
  );
}
