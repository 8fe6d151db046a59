import { View } from "react-native";
import { useShellActions } from "@/frame/shell-context";
import { ConnectedAppsSection } from "@/health/ConnectedAppsSection";
import { HealthOverview } from "@/health/HealthOverview";
import { useI18n } from "@/i18n/provider";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";
import { TabStandIn } from "./TabStandIn";

/** Holds the place of the More tab: how the client is doing, what is new, and the way out. */
export function MoreTabStandIn() {
  const { t } = useI18n();
  const { set, onLogout } = useShellActions();
  return (
    <TabStandIn tab="more">
      <View className="gap-22">
        <HealthOverview />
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
