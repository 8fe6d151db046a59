import { Image } from "expo-image";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { StyleSheet } from "react-native";

export interface MovingPictureProps {
  /** The absolute URL of an animated picture. */
  source: string;
  isPlaying: boolean;
  /** The still picture: it shows until the moving one has come, and where that can't be stopped. */
  children: ReactNode;
}

/** An animated picture that can be stopped and goes on where it was. It fills its parent. */
export function MovingPicture({ source, isPlaying, children }: MovingPictureProps) {
  const view = useRef<Image>(null);
  const [shown, setShown] = useState("");
  useEffect(() => {
    const changed = isPlaying ? view.current?.startAnimating() : view.current?.stopAnimating();
    // A picture that hasn't loaded yet starts as `autoplay` says.
    changed?.catch(() => undefined);
  }, [isPlaying]);
  return (
    <>
      {shown === source ? null : children}
      <Image
        ref={view}
        style={StyleSheet.absoluteFill}
        source={{ uri: source }}
        recyclingKey={source}
        autoplay={isPlaying}
        contentFit="contain"
        transition={0}
        cachePolicy="memory-disk"
        onDisplay={() => setShown(source)}
      />
    </>
  );
}
