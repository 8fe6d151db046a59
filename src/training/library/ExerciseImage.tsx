import { Image } from "expo-image";
import { View } from "react-native";
import { exerciseThumbnail } from "@/domain/training/exercise-pictures";
import type { Exercise } from "@/domain/training/records";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { mediaCache } from "@/ui/images/media-cache";

interface ExerciseImageProps {
  exercise: Exercise;
  size: number;
  /** Round and filled; otherwise the whole picture shows. */
  rounded: boolean;
}

const FILL = { width: "100%", height: "100%" } as const;

/**
 * The picture of an exercise in a list. No `AppImage`, which caches for offline use: scrolling through the library
 * would evict the pictures of the user's own plan.
 */
export function ExerciseImage({ exercise, size, rounded }: ExerciseImageProps) {
  const picture = exerciseThumbnail(exercise);
  return (
    <View
      className={cn("items-center justify-center overflow-hidden bg-white", rounded && "rounded-full")}
      style={{ width: size, height: size }}
    >
      {picture ? (
        <Image
          accessibilityLabel=""
          style={FILL}
          source={{ uri: mediaCache().resolveMediaUrl(picture) }}
          recyclingKey={exercise.id}
          contentFit={rounded ? "cover" : "contain"}
          cachePolicy="memory-disk"
          autoplay={false}
          transition={0}
        />
      ) : (
        <Icon n="ph-barbell" s={Math.round(size * 0.4)} className="text-black/40" />
      )}
    </View>
  );
}
