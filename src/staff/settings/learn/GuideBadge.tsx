import { View } from "react-native";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";

export const GuideBadge = ({ icon }: { icon: IconName }) => (
  <View className="size-36 items-center justify-center rounded-12 bg-m-primary/10">
    <Icon n={icon} s={20} className="text-brand-text" />
  </View>
);
