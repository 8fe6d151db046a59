import { useVideoPlayer, VideoView } from "expo-video";
import { View } from "react-native";
import { VIDEO_BACKDROP } from "@/ui/theme/palettes";

interface GuideVideoProps {
  source: string;
  accessibilityLabel: string;
}

const FRAME = { aspectRatio: 16 / 9, backgroundColor: VIDEO_BACKDROP };
const FILL = { width: "100%", height: "100%" } as const;

/** A video that doesn't start by itself. */
export function GuideVideo({ source, accessibilityLabel }: GuideVideoProps) {
  const player = useVideoPlayer(source);
  return (
    <View className="w-full overflow-hidden rounded-12" style={FRAME}>
      <VideoView
        player={player}
        // On Android the usual surface is a window of its own: no round corner cuts it, and it lags behind a sheet.
        surfaceType="textureView"
        style={FILL}
        contentFit="contain"
        nativeControls
        accessibilityLabel={accessibilityLabel}
      />
    </View>
  );
}
