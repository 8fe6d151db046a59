import { Fragment, type Ref } from "react";
import { View } from "react-native";
import { openPrivacyPolicy } from "@/auth/privacy-policy";
import { openLogSheet } from "@/frame/log-sheet-routes";
import { FocusEntrance } from "@/frame/page/FocusEntrance";
import { useShellActions, useShellFacts } from "@/frame/shell-context";
import { useI18n } from "@/i18n/provider";
import { usePointerEventsOnceStill } from "@/ui/use-pointer-events-once-seen";
import { MoreAccountSection } from "../account/MoreAccountSection";
import { MoreVersionFooter } from "../account/MoreVersionFooter";
import { CoachSection } from "./CoachSection";
import { MoreProfileRow } from "./MoreProfileRow";
import { MoreSettingsRows } from "./MoreSettingsRows";
import { PaymentsSection } from "./PaymentsSection";
import { PreferencesSection } from "./PreferencesSection";

interface SettingsViewProps {
  coachPlace: Ref<View>;
  onOpenBills: () => void;
  onLeaveCoach: () => void;
}

/** All settings of a client, including what can be ended. */
export function SettingsView({ coachPlace, onOpenBills, onLeaveCoach }: SettingsViewProps) {
  const { locale } = useI18n();
  const { set, onLogout } = useShellActions();
  const { me, hasCoach } = useShellFacts();
  // Appointments, bills and offers load late, and push down the destructive buttons: a tap on the row above must not
  // log out.
  const touches = usePointerEventsOnceStill();
  return (
    <View {...touches} className="gap-18 pt-4">
      <FocusEntrance gap={18}>
        <MoreProfileRow hasCoach={hasCoach} onOpenProfile={() => set("sheet", "profile")} />
        <PreferencesSection />
        <MoreSettingsRows
          onOpenConnectedApps={() => set("dialog", "connectedApps")}
          onOpenOfflineData={() => openLogSheet({ k: "storage" })}
          onOpenDataStorage={() => set("sheet", "dataStorage")}
          onOpenPrivacy={() => openPrivacyPolicy(locale)}
          onOpenLearn={() => set("sheet", "learn")}
          onFindCoach={hasCoach ? undefined : () => set("sheet", "findCoaches")}
        />
        {/* A single child, because one that renders nothing would leave a gap. */}
        <Fragment key="account">
          <PaymentsSection onOpenBills={onOpenBills} />
          {hasCoach ? (
            <View ref={coachPlace} collapsable={false}>
              <CoachSection coachName={me?.coach?.name} onLeave={onLeaveCoach} />
            </View>
          ) : null}
          <MoreAccountSection onLogout={onLogout} />
        </Fragment>
        <MoreVersionFooter />
      </FocusEntrance>
    </View>
  );
}
