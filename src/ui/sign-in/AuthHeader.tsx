import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { BrandLockup } from "../brand/BrandLockup";
import { useHeadSides } from "../notices/head-sides";

/** The brand at the top of the entry pages, with the steps of a longer way above it. */
export function AuthHeader({ dashes }: { dashes?: ReactNode }) {
  const insets = useSafeAreaInsets();
  useHeadSides({ start: 0, end: 0 });
  return (
    <View className="gap-14 px-20 pb-8" style={{ paddingTop: insets.top + 16 }}>
      {dashes}
      <BrandLockup markSize={88} layout="stacked" />
    </View>
  );
}
