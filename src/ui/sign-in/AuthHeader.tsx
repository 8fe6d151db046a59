import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { BrandLockup } from "../brand/BrandLockup";
import { useHasLargeFont } from "../font-scaling";
import { useNoticeInsets } from "../notices/notice-insets";

/** The brand at the top of the entry pages, with the progress of a multi-step flow above it. */
export function AuthHeader({ dashes }: { dashes?: ReactNode }) {
  const insets = useSafeAreaInsets();
  // With a large system font, the whole brand would leave the fields no room above the keyboard.
  const areLettersLarge = useHasLargeFont();
  useNoticeInsets({ start: 0, end: 0 });
  return (
    <View className="gap-14 px-20 pb-8" style={{ paddingTop: insets.top + 16 }}>
      {dashes}
      <BrandLockup markSize={areLettersLarge ? 48 : 88} layout="stacked" showsName={!areLettersLarge} />
    </View>
  );
}
