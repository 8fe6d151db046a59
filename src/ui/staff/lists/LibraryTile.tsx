import { View } from "react-native";
import { Icon } from "../../Icon";
import type { IconName } from "../../icon-names";

/** The icon of a library's items, on a tile. */
export function LibraryTile({ icon }: { icon: IconName }) {
  return (
    <View className="h-36 w-36 items-center justify-center rounded-12 bg-m-primary-light">
      <Icon n={icon} s={18} className="text-brand-text" />
    </View>
  );
}
