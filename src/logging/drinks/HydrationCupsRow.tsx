import { View } from "react-native";
import Svg, { Path } from "react-native-svg";
import { withAlpha } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { semanticColor } from "@/ui/theme/tokens";

const GLASS = "M 2 2 L 20 2 L 17 24 L 5 24 Z";
const LIQUID = "M 4.2 9 L 17.8 9 L 16 22.5 L 6 22.5 Z";
/** Compensates for rounding errors: 0.75 litres are three cups. */
const NOISE = 0.000001;

export interface HydrationCupsRowProps {
  todayLiters: number;
  /** What is about to be added. */
  addedLiters: number;
  goalLiters: number;
  cupLiters: number;
}

/** The goal in cups: those drunk are opaque, those about to be added half transparent. */
export function HydrationCupsRow({ todayLiters, addedLiters, goalLiters, cupLiters }: HydrationCupsRowProps) {
  const color = semanticColor("water", useIsDark());
  const count = Math.max(1, Math.round(goalLiters / cupLiters));
  const full = Math.floor(todayLiters / cupLiters + NOISE);
  const reached = Math.floor((todayLiters + addedLiters) / cupLiters + NOISE);
  const fillOf = (cup: number) => (cup < full ? color : withAlpha(color, cup < reached ? 0.5 : 0.15));

  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      className="flex-row justify-between self-stretch"
    >
      {Array.from({ length: count }, (_, cup) => (
        <Svg key={cup} width={22} height={26} viewBox="0 0 22 26">
          <Path d={LIQUID} fill={fillOf(cup)} />
          <Path
            d={GLASS}
            fill="none"
            stroke={withAlpha(color, 0.6)}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
        </Svg>
      ))}
    </View>
  );
}
