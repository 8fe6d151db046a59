import { View } from "react-native";
import { useCurrentUser } from "@/hooks/me";
import { useOnlineStatus } from "@/hooks/online-status";
import { useI18n } from "@/i18n/provider";
import { Pressable } from "@/ui/Pressable";
import { UserAvatar } from "@/ui/UserAvatar";

export interface UserAvatarButtonProps {
  onPress?: () => void;
  hasUnread?: boolean;
  size?: number;
}

const THUMB = 44;

/** The signed-in user's own picture, which opens their menu. */
export function UserAvatarButton({ onPress, hasUnread = false, size = 42 }: UserAvatarButtonProps) {
  const { t } = useI18n();
  const user = useCurrentUser();
  const connection = t(useOnlineStatus() ? "offline.online" : "offline.badge");
  return (
    <Pressable
      pressScale="button"
      hitSlop={Math.max(0, (THUMB - size) / 2)}
      className="rounded-full"
      accessibilityLabel={`${t("app.shell.profileTooltip")} — ${connection}`}
      onPress={onPress}
      style={{ width: size, height: size }}
    >
      <UserAvatar name={user?.name} imageUrl={user?.image} size={size} />
      {hasUnread ? (
        <View
          testID="unread"
          className="absolute -end-1 -top-1 h-12 w-12 rounded-full border-2 border-white bg-m-error"
        />
      ) : null}
    </Pressable>
  );
}
