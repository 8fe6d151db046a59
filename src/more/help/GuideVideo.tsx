import { useEvent } from "expo";
import { useVideoPlayer, VideoView } from "expo-video";
import { useEffect, useRef } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { VIDEO_BACKDROP } from "@/ui/theme/palettes";

interface GuideVideoProps {
  source: string;
  accessibilityLabel: string;
}

const FRAME = { aspectRatio: 0.5625, maxHeight: 600, backgroundColor: VIDEO_BACKDROP };
const FILL = { width: "100%", height: "100%" } as const;

/** A portrait video that starts by itself, and stops when it is unmounted. */
export function GuideVideo({ source, accessibilityLabel }: GuideVideoProps) {
  const { t } = useI18n();
  const player = useVideoPlayer(source);
  const { status } = useEvent(player, "statusChange", { status: player.status });
  // Only once, because a paused video may become ready again. Not earlier, because in browsers a missing video must not
  // be started.
  const hasStarted = useRef(false);
  useEffect(() => {
    if (status !== "readyToPlay" || hasStarted.current) return;
    hasStarted.current = true;
    player.play();
  }, [status, player]);
  if (status === "error")
    return (
      <Text tone="secondary" className="py-8 text-14">
        {t("app.more.guides.videoMissing")}
      </Text>
    );
  return (
    <View
      role="group"
      aria-label={accessibilityLabel}
      className="w-full self-center overflow-hidden rounded-4"
      style={FRAME}
    >
      <VideoView
        player={player}
        // Android's default surface is a separate window, which ignores round corners and lags behind a moving sheet.
        surfaceType="textureView"
        style={FILL}
        contentFit="contain"
        nativeControls
        fullscreenOptions={{ enable: true }}
        accessibilityLabel={accessibilityLabel}
      />
    </View>
  );
}
