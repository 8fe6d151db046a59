import { type ReactNode, useRef, useState } from "react";
import { useWindowDimensions, View } from "react-native";
import { placeOnScreen } from "@/platform/screen/place-on-screen";
import { type BodyView, MuscleMap } from "./MuscleMap";
import type { MuscleStates } from "./MuscleShape";
import { RecoveryLegend } from "./RecoveryLegend";
import type { BucketCounts } from "./recovery";

interface BodyCardProps {
  view: BodyView;
  muscleStates?: MuscleStates;
  counts?: BucketCounts;
  note?: ReactNode;
}

const TALLEST = 400;
const SMALLEST = 200;
/** What follows below the figure: legend, note and the tab bar. */
const ROOM_BELOW = 150;

/** The figure's height in what is left of the window below its upper edge. */
export const figureHeight = (windowHeight: number, top: number | null): number =>
  top === null ? TALLEST : Math.round(Math.min(TALLEST, Math.max(SMALLEST, windowHeight - top - ROOM_BELOW)));

/** The figure with its legend, as large as the screen allows without scrolling. */
export function BodyCard({ view, muscleStates, counts, note }: BodyCardProps) {
  const window = useWindowDimensions();
  const figure = useRef<View>(null);
  // Measured only once: the figure must not change its size while the page scrolls.
  const [top, setTop] = useState<number | null>(null);
  const measure = () =>
    placeOnScreen(figure.current, ({ y }) => setTop((held) => held ?? (Number.isFinite(y) ? y : null)));

  return (
    <View className="w-full items-center gap-16">
      <View ref={figure} onLayout={measure} className="w-full">
        <MuscleMap view={view} muscleStates={muscleStates} height={figureHeight(window.height, top)} />
      </View>
      <RecoveryLegend counts={counts} labelKeySuffix="" />
      {note}
    </View>
  );
}
