import { router, useLocalSearchParams } from "expo-router";
import { useRef } from "react";
import type { ScrollView } from "react-native";
import { AthleteTabScroll } from "@/frame/page/AthleteTabScroll";
import { FocusEntrance } from "@/frame/page/FocusEntrance";
import { useShellFacts } from "@/frame/shell-context";
import { LeaveCoachSheet } from "@/messages/leave/LeaveCoachSheet";
import { useBackKey } from "@/ui/back-key";
import { useDisclosure } from "@/ui/use-disclosure";
import { MyBillsSheet } from "./bills/MyBillsSheet";
import { OwnProgress } from "./OwnProgress";
import { SettingsView } from "./settings/SettingsView";
import { useShownPart } from "./use-shown-part";
import { useTabSheet } from "./use-tab-sheet";

/** The client's progress or the settings, depending on the URL. */
export function MoreTabScreen() {
  const { view } = useLocalSearchParams();
  const { activeTab, me } = useShellFacts();
  const { sheet, show, close } = useTabSheet<"bills">();
  // Not by `useTabSheet`, which closes with the page: once the coaching has ended, this sheet has to stay open.
  const { isOpen: isLeavingCoach, open: leaveCoach, close: stay } = useDisclosure();
  const isSettings = view === "settings";
  const page = useRef<ScrollView>(null);
  const coachPlace = useShownPart(page);
  // Tabs stay mounted, so only the active one may handle the back key.
  useBackKey(isSettings && activeTab === "more", () => {
    router.setParams({ view: undefined });
    return true;
  });

  return (
    <>
      <AthleteTabScroll tabId="more" ref={page}>
        {isSettings ? (
          <SettingsView
            coachPlace={coachPlace}
            onOpenBills={() => show("bills")}
            onLeaveCoach={() => leaveCoach(true)}
          />
        ) : me?.id ? (
          <FocusEntrance>
            <OwnProgress clientId={me.id} />
          </FocusEntrance>
        ) : null}
      </AthleteTabScroll>
      <MyBillsSheet open={sheet === "bills"} onClose={close} />
      <LeaveCoachSheet open={isLeavingCoach} coachName={me?.coach?.name ?? ""} onClose={stay} />
    </>
  );
}
