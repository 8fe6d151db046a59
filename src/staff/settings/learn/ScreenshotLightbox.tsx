import { Image } from "expo-image";
import { useRef, useState } from "react";
import { ScrollView, useWindowDimensions, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { scrollOffsetFor } from "@/platform/touch/scroll-place";
import { AppModal } from "@/ui/AppModal";
import { IconButton } from "@/ui/IconButton";
import { Num } from "@/ui/Num";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import type { LearnStep } from "./learn-steps";
import { SCREENSHOT_RATIO } from "./StepScreenshot";

export interface Lightbox {
  steps: readonly LearnStep[];
  /** The one to begin with. */
  index: number;
}

interface LightboxProps {
  lightbox: Lightbox | null;
  onClose: () => void;
}

// On a tablet held sideways, the height limits the picture.
const PICTURE = {
  width: "100%",
  maxHeight: "100%",
  alignSelf: "center",
  aspectRatio: SCREENSHOT_RATIO,
  borderRadius: 12,
} as const;

/** A topic's pictures on the whole screen, to be paged through. */
export function ScreenshotLightbox({ lightbox, onClose }: LightboxProps) {
  const { shown, opening } = useRetainedValue(lightbox);
  return (
    <AppModal open={lightbox !== null} animation="fade" onBack={onClose}>
      {shown ? <Pages key={opening} lightbox={shown} onClose={onClose} /> : null}
    </AppModal>
  );
}

function Pages({ lightbox: { steps, index }, onClose }: LightboxProps & { lightbox: Lightbox }) {
  const { t } = useI18n();
  const { width } = useWindowDimensions();
  const { top, bottom } = useSafeAreaInsets();
  const [current, setCurrent] = useState(index);
  const pager = useRef<ScrollView>(null);

  const farthest = (steps.length - 1) * width;
  const offsetOf = (page: number) =>
    scrollOffsetFor(isRtlLayout ? farthest - page * width : page * width, farthest);
  const isPlaced = useRef(false);
  const place = () => {
    if (isPlaced.current) return;
    isPlaced.current = true;
    pager.current?.scrollTo({ x: offsetOf(index), animated: false });
  };
  return (
    <View className="flex-1 bg-black/92" style={{ paddingTop: top + 8, paddingBottom: bottom + 16 }}>
      <View className="flex-row items-center justify-between px-16">
        <Num className="text-14 text-on-brand/70">{`${current + 1} / ${steps.length}`}</Num>
        <IconButton
          n="ph-x"
          s={24}
          size={40}
          hitSlop={12}
          className="bg-on-brand/14"
          iconClassName="text-on-brand"
          accessibilityLabel={t("common.close")}
          onPress={onClose}
        />
      </View>
      <ScrollView
        ref={pager}
        horizontal
        pagingEnabled
        showsHorizontalScrollIndicator={false}
        scrollEventThrottle={16}
        onContentSizeChange={place}
        onScroll={({ nativeEvent }) =>
          setCurrent(Math.round(Math.abs(nativeEvent.contentOffset.x - offsetOf(0)) / width))
        }
        className="flex-1"
        contentContainerClassName="h-full"
      >
        {steps.map(({ text, screenshotUrl }) => (
          <View key={screenshotUrl} className="h-full justify-center px-12" style={{ width }}>
            <Image
              source={{ uri: screenshotUrl }}
              accessibilityLabel={text}
              contentFit="contain"
              style={PICTURE}
            />
          </View>
        ))}
      </ScrollView>
      <Text tone="inherit" className="px-20 text-center text-15 text-on-brand">
        {(steps[current] ?? steps[0])?.text}
      </Text>
    </View>
  );
}
