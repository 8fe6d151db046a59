import { Image, type ImageContentFit } from "expo-image";
import { type ReactNode, useState } from "react";
import { type StyleProp, View, type ViewStyle } from "react-native";
import { LOCAL_IMAGE_ASSETS } from "../artwork/local-image-assets";
import { SVG_SOURCES } from "../artwork/svg-sources";
import { cn } from "../cn";
import { SvgAsset } from "../SvgAsset";
import { mediaCache } from "./media-cache";
import { useCachedMediaUrl } from "./use-cached-media-url";

const FILL = { width: "100%", height: "100%" } as const;

type Length = number | `${number}%`;

export interface AppImageProps {
  /** A built-in picture by its key, a path on the server, a web address, a file or inline data. */
  src: string | null | undefined;
  width?: Length;
  height?: Length;
  /** Takes all the room of the parent, whatever width and height say. */
  fill?: boolean;
  contentFit?: ImageContentFit;
  /** The fade-in of remote pictures, in milliseconds. */
  transition?: number;
  /** Colours built-in pictures only. */
  tintColor?: string;
  /** Shown if the picture can't be loaded. */
  fallback?: ReactNode;
  className?: string;
  style?: StyleProp<ViewStyle>;
}

const SHOWABLE = /^(\/|data:|file:|https?:\/\/)/;

function imageSource(src: unknown): string | null {
  const source = typeof src === "string" ? src.trim() : "";
  return SHOWABLE.test(source) ? source : null;
}

interface ContentProps {
  source: string;
  contentFit: ImageContentFit;
  transition: number;
  tintColor?: string;
  fallback?: ReactNode;
}

function RemoteImage({ source, contentFit, transition, fallback }: ContentProps) {
  const address = useCachedMediaUrl(source) ?? source;
  const [seen, setSeen] = useState({ source: "", address: "" });
  const [broken, setBroken] = useState("");
  const [missing, setMissing] = useState("");
  // Falls back to the original if the cached copy can't be read, such as a hotel's sign-in page.
  const { resolveMediaUrl } = mediaCache();
  const uri = resolveMediaUrl(address === broken ? source : address);
  // The same picture, now from the cache: it must not fade in again.
  const isSamePicture = seen.source === source && seen.address !== address;

  const image = (
    <Image
      // The text beside it says what it shows; without a label, browsers read out the URL.
      accessibilityLabel=""
      style={FILL}
      source={{ uri }}
      // Otherwise the previous picture stays in view until this one has loaded, or for good if it never does.
      recyclingKey={source}
      contentFit={contentFit}
      draggable={false}
      transition={isSamePicture ? 0 : transition}
      // A photo on this device must leave no copy on the disk, where it would outlast its deletion.
      cachePolicy={/^https?:/.test(uri) ? "memory-disk" : "memory"}
      onDisplay={() => {
        if (seen.source !== source) setSeen({ source, address });
        if (missing) setMissing("");
      }}
      onError={() => {
        setBroken(address);
        if (uri === resolveMediaUrl(source)) setMissing(source);
      }}
    />
  );
  if (!fallback) return image;
  return (
    <>
      {missing === source ? (
        <View className="absolute inset-0 items-center justify-center">{fallback}</View>
      ) : null}
      {image}
    </>
  );
}

function Content(props: ContentProps) {
  const { source, contentFit, tintColor } = props;
  if (Object.hasOwn(SVG_SOURCES, source))
    return <SvgAsset source={source} width="100%" color={tintColor} monochrome={tintColor !== undefined} />;
  if (Object.hasOwn(LOCAL_IMAGE_ASSETS, source))
    return (
      <Image
        accessibilityLabel=""
        style={FILL}
        source={LOCAL_IMAGE_ASSETS[source]}
        contentFit={contentFit}
        draggable={false}
        tintColor={tintColor}
      />
    );
  return <RemoteImage {...props} />;
}

/** The component for all pictures. It renders nothing for an unsupported source. */
export function AppImage({
  src,
  width = 96,
  height = width,
  fill = false,
  contentFit = "cover",
  transition = 120,
  tintColor,
  fallback,
  className,
  style,
}: AppImageProps) {
  const source = imageSource(src);
  if (source === null) return null;
  // The classes are on a view around the image, which doesn't support them in browsers.
  return (
    <View className={cn("overflow-hidden", className)} style={[fill ? FILL : { width, height }, style]}>
      <Content
        source={source}
        contentFit={contentFit}
        transition={transition}
        tintColor={tintColor}
        fallback={fallback}
      />
    </View>
  );
}
