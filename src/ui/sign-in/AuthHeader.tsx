import type { ReactNode } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useActiveLocale } from "@/i18n/provider";
import { BrandLockup } from "../brand/BrandLockup";
import { BrandMark } from "../brand/BrandMark";
import { productName } from "../brand/brand-tones";
import { useHasLargeFont } from "../font-scaling";
import { useNoticeInsets } from "../notices/notice-insets";

/** The brand at the top of the entry pages, with the progress of a multi-step flow above it. */
export function AuthHeader({ dashes }: { dashes?: ReactNode }) {
  const insets = useSafeAreaInsets();
  const language = useActiveLocale();
  // With a large system font, the whole brand would leave the fields no room above the keyboard.
  const areLettersLarge = useHasLargeFont();
  useNoticeInsets({ start: 0, end: 0 });
  return (
    <View className="gap-14 px-20 pb-8" style={{ paddingTop: insets.top + 16 }}>
      {dashes}
      {areLettersLarge ? (
        <View
          accessible
          accessibilityRole="image"
          accessibilityLabel={productName(language)}
          className="items-center"
        >
          <BrandMark size={48} />
        </View>
      ) : (
        <BrandLockup markSize={88} layout="stacked" />
      )}
    </View>
  );
}
