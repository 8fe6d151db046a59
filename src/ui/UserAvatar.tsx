import { Image } from "expo-image";
import { useEffect, useState } from "react";
import { View } from "react-native";
import { onAppEvent } from "@/platform/events";
import { PlatformText } from "@/platform/text/platform-text";
import { cn } from "./cn";
import { mediaCache } from "./images/media-cache";
import { initialsOf } from "./initials";
import { Text } from "./Text";
import { containsArabicScript, fontFamilyFor } from "./theme/type-scale";

export interface UserAvatarProps {
  name?: string | null;
  /** A path on the server or a whole address. */
  imageUrl?: string | null;
  size?: number;
  className?: string;
}

const FILL = { width: "100%", height: "100%" } as const;
const INK = "text-metric-mint-ink";

/** Ignores the system's font size, because the circle doesn't grow with it. */
function Initials({ name, size }: Pick<UserAvatarProps, "name"> & { size: number }) {
  const initials = initialsOf(name);
  if (size <= 48) {
    return (
      <Text
        tone="inherit"
        allowFontScaling={false}
        className={cn("font-semibold", size <= 32 ? "text-12" : "text-15", INK)}
      >
        {initials}
      </Text>
    );
  }
  // Larger than any role of the type scale.
  const fontFamily = fontFamilyFor(containsArabicScript(initials) ? "ar" : "en", 600);
  const fontSize = Math.round(size * 0.36);
  return (
    <PlatformText allowFontScaling={false} className={INK} style={{ fontFamily, fontSize, lineHeight: size }}>
      {initials}
    </PlatformText>
  );
}

/** A person's picture in a circle; without one, or when it can't be had, their initials. */
export function UserAvatar({ name, imageUrl, size = 32, className }: UserAvatarProps) {
  const [broken, setBroken] = useState<string>();
  // A picture that failed to load offline is retried with a connection.
  useEffect(() => (broken ? onAppEvent("online", () => setBroken(undefined)) : undefined), [broken]);
  return (
    <View
      className={cn(
        "items-center justify-center overflow-hidden rounded-full bg-metric-mint-main",
        className,
      )}
      style={{ width: size, height: size }}
    >
      {imageUrl && imageUrl !== broken ? (
        <Image
          accessibilityLabel=""
          style={FILL}
          source={{ uri: mediaCache().resolveMediaUrl(imageUrl) }}
          recyclingKey={imageUrl}
          contentFit="cover"
          onError={() => setBroken(imageUrl)}
        />
      ) : (
        <Initials name={name} size={size} />
      )}
    </View>
  );
}
