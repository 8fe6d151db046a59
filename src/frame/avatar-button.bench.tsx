import { Case, useCalls } from "@/ui/workbench/Case";
import { UserAvatarButton } from "./UserAvatarButton";

export default function AvatarButtonBench() {
  const calls = useCalls();
  return (
    <Case name="avatar button" className="flex-row items-center gap-16">
      <UserAvatarButton onPress={() => calls("onPress")()} />
      <UserAvatarButton hasUnread />
      <UserAvatarButton hasUnread size={64} />
    </Case>
  );
}
