import { View } from "react-native";
import { AppImage } from "./images/AppImage";
import { MuscleGroupIcon } from "./MuscleGroupIcon";
import { THUMBNAIL_PLACEHOLDER } from "./theme/palettes";
import { semanticColor } from "./theme/tokens";

export interface SessionThumbnailProps {
  /** The picture of an exercise … */
  photo: string | null;
  /** … or the sign of a body part. */
  icon: string | null;
  size?: number;
}

// Exercise pictures have a white background, also in the dark scheme.
const PAPER = semanticColor("surface");

/** A workout's picture in lists and on cards. */
export function SessionThumbnail({ photo, icon, size = 44 }: SessionThumbnailProps) {
  const sign = <MuscleGroupIcon icon={icon} size={Math.round(size * 0.78)} />;
  return (
    <View
      className="items-center justify-center overflow-hidden rounded-12"
      style={{ width: size, height: size, backgroundColor: photo ? PAPER : THUMBNAIL_PLACEHOLDER }}
    >
      {photo ? <AppImage src={photo} width={size} fallback={sign} /> : sign}
    </View>
  );
}
