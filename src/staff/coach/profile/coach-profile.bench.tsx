import { Button } from "@/ui/Button";
import { Case, useCalls } from "@/ui/workbench/Case";
import { AdminHeaderProvider } from "../../frame/AdminHeaderProvider";
import { useAdminSubpageActionState } from "../../frame/header-slots";
import { ProfileCards } from "./ProfileCards";

/** Stands in for the frame's bar. */
function Bar() {
  const action = useAdminSubpageActionState();
  return action && <Button onPress={action.onPress}>{action.label}</Button>;
}

/** The profile of the signed-in coach, such as "sara". */
export default function CoachProfileBench() {
  const calls = useCalls();
  return (
    <Case name="profile" className="gap-16">
      <AdminHeaderProvider>
        <Bar />
        <ProfileCards onDone={calls("onDone")} />
      </AdminHeaderProvider>
    </Case>
  );
}
