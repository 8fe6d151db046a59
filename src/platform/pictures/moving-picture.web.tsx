import { Image } from "expo-image";
import { useState } from "react";
import { StyleSheet } from "react-native";
import type { MovingPictureProps } from "./moving-picture";

function Playing({ source, children }: Omit<MovingPictureProps, "isPlaying">) {
  const [isShown, setIsShown] = useState(false);
  return (
    <>
      {isShown ? null : children}
      <Image
        accessibilityLabel=""
        style={StyleSheet.absoluteFill}
        source={{ uri: source }}
        contentFit="contain"
        transition={0}
        onDisplay={() => setIsShown(true)}
      />
    </>
  );
}

/** The browser can't stop an animation, so the still picture takes its place. */
export const MovingPicture = ({ source, isPlaying, children }: MovingPictureProps) =>
  isPlaying ? (
    <Playing key={source} source={source}>
      {children}
    </Playing>
  ) : (
    children
  );
