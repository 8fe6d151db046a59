import { useState } from "react";
import { View } from "react-native";
import type { ClientPage } from "@/domain/staff/client-access";
import type { CoachClient } from "@/domain/staff/records";
import { Button } from "@/ui/Button";
import { Text } from "@/ui/Text";
import { StaffSurface } from "@/ui/theme/StaffSurface";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AdminHeaderProvider } from "../frame/AdminHeaderProvider";
import { useAdminSubpageState } from "../frame/header-slots";
import { CoachClientDetail, type CoachClientDetailProps } from "./CoachClientDetail";

const JONAS: CoachClient = {
  id: "user-jonas",
  name: "Jonas Keller",
  complianceRate: 0,
  workoutsCompleted: 0,
  workoutsTotal: 12,
};
const LEFT: CoachClient = { ...JONAS, companyLeftAt: "2026-03-05T10:00:00.000Z" };

/** Stands in for the frame's bar. */
function Bar() {
  const page = useAdminSubpageState();
  return (
    page && (
      <View className="flex-row items-center gap-12">
        <Button size="small" variant="tonal" onPress={page.onBack}>
          Back
        </Button>
        <Text>{[page.title, page.subtitle].filter(Boolean).join(" · ")}</Text>
      </View>
    )
  );
}

function Pages(props: Pick<CoachClientDetailProps, "client" | "isFormer" | "formerAction">) {
  const calls = useCalls();
  const [tab, setTab] = useState<ClientPage>("home");
  return (
    <AdminHeaderProvider>
      <StaffSurface>
        <View className="gap-16">
          <Bar />
          <CoachClientDetail
            {...props}
            viewer="company"
            tab={tab}
            onTabChange={setTab}
            onBack={calls("onBack")}
            onEdit={calls("onEdit")}
            renderMessages={() => <Text>The company's own chat</Text>}
          />
        </View>
      </StaffSurface>
    </AdminHeaderProvider>
  );
}

/** A client as the company's owner sees them. Needs a signed-in owner, such as "daniel". */
export default function ClientPagesBench() {
  const calls = useCalls();
  return (
    <>
      <Case name="company">
        <Pages client={JONAS} />
      </Case>
      <Case name="former">
        <Pages
          client={LEFT}
          isFormer
          formerAction={
            <Button size="small" onPress={calls("formerAction")}>
              Remove
            </Button>
          }
        />
      </Case>
    </>
  );
}
