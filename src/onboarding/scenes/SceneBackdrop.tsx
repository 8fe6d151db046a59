import { StyleSheet } from "react-native";
import Svg, { Defs, RadialGradient, Rect, Stop } from "react-native-svg";
import type { MetricHue } from "@/ui/theme/palettes";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

/** A soft glow behind the mascot, gone before it reaches the edges. */
export function SceneBackdrop({ tone }: { tone: MetricHue }) {
  const color = useAppTheme().metric(tone).fill;
  // While one page slides out and another in, there are two glows, and browsers tell them apart by name.
  const name = `scene-glow-${tone}`;
  return (
    <Svg
      style={StyleSheet.absoluteFill}
      width="100%"
      height="100%"
      viewBox="0 0 360 240"
      preserveAspectRatio="xMidYMax meet"
    >
      <Defs>
        <RadialGradient id={name} cx="50%" cy="62%" rx="55%" ry="60%">
          <Stop offset={0} stopColor={color} stopOpacity={0.3} />
          <Stop offset={0.75} stopColor={color} stopOpacity={0} />
        </RadialGradient>
      </Defs>
      <Rect width={360} height={240} fill={`url(#${name})`} />
    </Svg>
  );
}
