import { useState } from "react";
import { View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import { clamp, roundTo } from "@/domain/numbers";
import { useFullSizePhoto } from "@/hooks/day/device-pictures";
import type { ProgressPhotoItem } from "@/hooks/day/photo-items";
import { useI18n } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { adjustable } from "@/ui/adjustable";
import { cn } from "@/ui/cn";
import { useHasLargeFont } from "@/ui/font-scaling";
import { horizontalPan } from "@/ui/horizontal-pan";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { SHADOWS } from "@/ui/shadows";
import { Text } from "@/ui/Text";

interface CompareSliderProps {
  beforePhoto: ProgressPhotoItem;
  afterPhoto: ProgressPhotoItem;
  beforeCaption: string;
  afterCaption: string;
}

const WIDEST = 375;
const TALLEST = 500;
const STEP = 5;
/** How far a finger has to move sideways before the divider follows, or up and down before the page scrolls. */
const SIDEWAYS = 6;
const UPRIGHT = 12;

interface PhotoLayerProps {
  photo: ProgressPhotoItem;
  width: number;
  height: number;
}

function PhotoLayer({ photo, width, height }: PhotoLayerProps) {
  const picture = useFullSizePhoto(photo);
  if (picture) return <AppImage src={picture} width={width} height={height} />;
  return (
    <View className="items-center justify-center bg-m-action" style={{ width, height }}>
      {picture === null ? <Icon n="ph-image" s={28} className="text-m-muted" /> : null}
    </View>
  );
}

function Badge({ text, caption, className }: { text: string; caption: string; className: string }) {
  return (
    <View className={cn("absolute top-10 max-w-[47%] rounded-12 bg-black/60 px-8 py-4", className)}>
      <Text
        tone="inherit"
        adjustsFontSizeToFit={!useHasLargeFont()}
        className="font-semibold text-11 text-white"
      >
        {[text, caption].filter(Boolean).join(" · ")}
      </Text>
    </View>
  );
}

/** Two photos in one frame: the divider uncovers the earlier one. */
export function ProgressPhotoCompareSlider({
  beforePhoto,
  afterPhoto,
  beforeCaption,
  afterCaption,
}: CompareSliderProps) {
  const { t } = useI18n();
  const [percent, setPercent] = useState(50);
  const [width, setWidth] = useState(0);
  const height = Math.min(TALLEST, (width * 4) / 3);

  const follow = ({ x }: { x: number }) => {
    if (width === 0) return;
    const share = isRtlLayout ? 1 - x / width : x / width;
    setPercent(roundTo(clamp(share * 100, 0, 100)));
  };
  const drag = horizontalPan(Gesture.Pan().runOnJS(true).onStart(follow).onUpdate(follow), SIDEWAYS, UPRIGHT);
  const tap = Gesture.Tap().runOnJS(true).onEnd(follow);

  return (
    <View className="gap-8">
      <GestureDetector gesture={Gesture.Exclusive(drag, tap)} touchAction="pan-y">
        <View
          {...adjustable({
            label: t("app.progress.compareSliderLabel"),
            value: t("app.progress.compareSliderValue", { percent }),
            step: (direction) => setPercent((before) => clamp(before + direction * STEP, 0, 100)),
          })}
          aria-valuemin={0}
          aria-valuemax={100}
          aria-valuenow={percent}
          onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
          className="w-full self-center overflow-hidden rounded-16 bg-m-action"
          style={width > 0 ? { maxWidth: WIDEST, height } : { maxWidth: WIDEST, aspectRatio: 3 / 4 }}
        >
          {width > 0 ? (
            <>
              <PhotoLayer key={`after ${afterPhoto.id}`} photo={afterPhoto} width={width} height={height} />
              <View
                className="absolute start-0 top-0 h-full overflow-hidden"
                style={{ width: `${percent}%` }}
              >
                <View className="absolute start-0 top-0">
                  <PhotoLayer
                    key={`before ${beforePhoto.id}`}
                    photo={beforePhoto}
                    width={width}
                    height={height}
                  />
                </View>
              </View>
              <View
                pointerEvents="none"
                className="absolute top-0 h-full w-2 items-center justify-center"
                style={{ start: (width * percent) / 100 - 1 }}
              >
                <View className="absolute h-full w-1 bg-m-bg" />
                <View
                  className="h-36 w-36 items-center justify-center rounded-full bg-m-bg"
                  style={SHADOWS.md}
                >
                  <Icon n="ph-arrows-left-right" s={18} className="text-m-text" />
                </View>
              </View>
              <View pointerEvents="none" className="absolute inset-0">
                <Badge text={t("app.progress.beforeBadge")} caption={beforeCaption} className="start-6" />
                <Badge text={t("app.progress.afterBadge")} caption={afterCaption} className="end-6" />
              </View>
            </>
          ) : null}
        </View>
      </GestureDetector>
      <Text variant="caption" tone="secondary" className="text-center">
        {t("app.progress.compareSliderHint")}
      </Text>
    </View>
  );
}
