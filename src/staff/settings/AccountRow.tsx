import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { UserAvatar } from "@/ui/UserAvatar";
import { useAdminAccount } from "../frame/admin-account";

const ROW = "min-h-44 flex-row items-center gap-12 rounded-20 border border-m-divider bg-m-paper p-14";

/** The signed-in user, with their role. */
export function AccountRow({ onPress }: { onPress?: () => void }) {
  const { user, roleLabel } = useAdminAccount();
  if (!user) return null;
  const name = user.name || user.email;
  const about = [roleLabel, user.email].filter(Boolean).join(" · ");
  const content = (
    <>
      <UserAvatar name={user.name} imageUrl={user.image} size={44} />
      <View className="min-w-0 flex-1 gap-2">
        <Text numberOfLines={1} className="font-medium text-17" style={{ letterSpacing: -0.17 }}>
          {name}
        </Text>
        <Text tone="secondary" numberOfLines={1} className="text-13">
          {about}
        </Text>
      </View>
    </>
  );
  if (!onPress) return <View className={ROW}>{content}</View>;
  return (
    <Pressable accessibilityLabel={`${name}, ${about}`} onPress={onPress} className={ROW}>
      {content}
      <Icon n="ph-caret-right" s={16} className="text-chevron" mirrorInRtl />
    </Pressable>
  );
}
