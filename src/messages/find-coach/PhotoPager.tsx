import { useState } from "react";
import { ScrollView, View } from "react-native";
import { coachPhotosFor } from "@/domain/coach-profile";
import type { CoachProfile } from "@/domain/records";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { scrollOffsetFor } from "@/platform/touch/scroll-place";
import { cn } from "@/ui/cn";
import { AppImage } from "@/ui/images/AppImage";
import { UserAvatar } from "@/ui/UserAvatar";

export interface PhotoPagerProps {
  coach: CoachProfile;
  height: number;
  roundedClassName?: string;
  /** Shows the first photo alone: a swipe means something else there. */
  still?: boolean;
}

const LARGEST_AVATAR = 140;
/**
 * On a small phone the photo shrinks to leave room for the texts; on a tablet it stays narrow enough to show a face.
 */
const BOX = "min-h-0 w-full max-w-420 shrink self-center overflow-hidden bg-surface-2";

function PageDots({ count, current }: { count: number; current: number }) {
  return (
    <View pointerEvents="none" className="absolute inset-x-0 top-10 flex-row justify-center gap-4">
      {Array.from({ length: count }, (_, page) => (
        <View
          key={page}
          className={cn("h-4 rounded-full", page === current ? "w-20 bg-white" : "w-8 bg-white/50")}
        />
      ))}
    </View>
  );
}

/** A coach's photos, to be paged through. */
export function PhotoPager({ coach, height, roundedClassName, still = false }: PhotoPagerProps) {
  const photos = coachPhotosFor(coach);
  const [width, setWidth] = useState(0);
  const [page, setPage] = useState(0);

  if (photos.length === 0) {
    const size = Math.min(LARGEST_AVATAR, Math.round(height / 2));
    return (
      <View className={cn(BOX, "items-center justify-center", roundedClassName)} style={{ height }}>
        <UserAvatar name={coach.name} size={size} className="border-4 border-surface" />
      </View>
    );
  }

  const farthest = (photos.length - 1) * width;
  // The first photo is at the start side.
  const start = scrollOffsetFor(isRtlLayout ? farthest : 0, farthest);
  const shown = still ? photos.slice(0, 1) : photos;
  return (
    <View
      className={cn(BOX, roundedClassName)}
      style={{ height }}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      {width > 0 ? (
        <ScrollView
          horizontal
          pagingEnabled
          scrollEnabled={!still}
          // In browsers a mouse would drag the picture itself.
          pointerEvents={still ? "none" : "auto"}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) =>
            setPage(Math.round(Math.abs(nativeEvent.contentOffset.x - start) / width))
          }
        >
          {shown.map((photo) => (
            <AppImage key={photo} src={photo} width={width} height={height} />
          ))}
        </ScrollView>
      ) : null}
      {photos.length > 1 ? <PageDots count={photos.length} current={page} /> : null}
    </View>
  );
}
