import { View } from "react-native";
import { Icon } from "@/ui/Icon";

/** The icon of a supplement, since these have no pictures. */
export const PillTile = ({ size = 40 }: { size?: number }) => (
  <View
    className="items-center justify-center rounded-12 bg-m-primary/10"
    style={{ width: size, height: size }}
  >
    <Icon n="ph-pill" s={Math.round(size / 2)} className="text-brand-text" />
  </View>
);
