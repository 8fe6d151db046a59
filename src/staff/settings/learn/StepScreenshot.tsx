import { Image } from "expo-image";
import { cn } from "@/ui/cn";
import { PHONE_SIZED } from "@/ui/images/picture-size";
import { Pressable } from "@/ui/Pressable";

export const SCREENSHOT_RATIO = 1.6;

interface StepScreenshotProps {
  url: string;
  accessibilityLabel: string;
  onOpen: () => void;
  /** There is no such picture, or it can't be had now. */
  onLoadFailed: (url: string) => void;
}

const FILL = { width: "100%", height: "100%" } as const;

export const StepScreenshot = ({ url, accessibilityLabel, onOpen, onLoadFailed }: StepScreenshotProps) => (
  <Pressable
    accessibilityRole="imagebutton"
    accessibilityLabel={accessibilityLabel}
    onPress={onOpen}
    className={cn(PHONE_SIZED, "overflow-hidden rounded-12 border border-m-divider")}
    style={{ aspectRatio: SCREENSHOT_RATIO }}
  >
    <Image source={{ uri: url }} contentFit="contain" style={FILL} onError={() => onLoadFailed(url)} />
  </Pressable>
);
