import { useState } from "react";
import { View } from "react-native";
import { photoAngleLabelKey } from "@/domain/day/photo-angles";
import { dateFormatFor } from "@/domain/formatters";
import type { ProgressPhotoItem } from "@/hooks/day/photo-items";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { Pressable } from "@/ui/Pressable";
import { spokenValue } from "@/ui/spoken-value";
import { Text } from "@/ui/Text";

const GAP = 6;
const IN_ROW = 3;

interface PhotoTileProps {
  photo: ProgressPhotoItem;
  /** Empty while loading. */
  picture: string;
  size: number;
  onPress: () => void;
}

function PhotoTile({ photo: { date, local, angle }, picture, size, onPress }: PhotoTileProps) {
  const { t, locale } = useI18n();
  const format = dateFormatFor(locale, { day: "2-digit", month: "short" });
  const here = local && t("app.progress.onThisDevice");
  const label = date ? format.format(date) : here || "";
  return (
    <Pressable
      accessibilityLabel={label || t("app.progress.photoAlt")}
      accessibilityValue={spokenValue(t(photoAngleLabelKey(angle)), here !== label && here)}
      onPress={onPress}
      className="items-center justify-center gap-4 overflow-hidden rounded-12 bg-m-action"
      style={{ width: size, height: size }}
    >
      {picture ? (
        <AppImage src={picture} width={size} height={size} />
      ) : (
        <>
          <Icon n="ph-image" s={22} className="text-m-muted" />
          <Text variant="caption" tone="secondary">
            {label}
          </Text>
        </>
      )}
      {local ? (
        <View className="absolute start-6 bottom-6 h-22 w-22 items-center justify-center rounded-full bg-black/60">
          <Icon n="ph-device-mobile" s={13} className="text-white" />
        </View>
      ) : null}
    </Pressable>
  );
}

interface PhotoGridProps {
  photos: readonly ProgressPhotoItem[];
  /** Thumbnails of the photos on this device, by their `pendingPhotoId`. */
  previews: Readonly<Record<string, string>>;
  onOpen: (photo: ProgressPhotoItem) => void;
}

/** Photos as square tiles, three in a row. */
export function PhotoGrid({ photos, previews, onOpen }: PhotoGridProps) {
  const [width, setWidth] = useState(0);
  const size = (width - (IN_ROW - 1) * GAP) / IN_ROW;
  return (
    <View
      className="flex-row flex-wrap"
      style={{ gap: GAP }}
      onLayout={({ nativeEvent }) => setWidth(Math.floor(nativeEvent.layout.width))}
    >
      {width > 0
        ? photos.map((photo) => (
            <PhotoTile
              key={photo.id}
              photo={photo}
              picture={photo.pendingPhotoId ? (previews[photo.pendingPhotoId] ?? "") : photo.url}
              size={size}
              onPress={() => onOpen(photo)}
            />
          ))
        : null}
    </View>
  );
}
