import { View } from "react-native";
import Svg, { Circle } from "react-native-svg";
import { useIsDark } from "../../theme/ThemeProvider";
import { semanticColor } from "../../theme/tokens";
import { Avatar, type AvatarProps } from "./Avatar";

export interface ProgressAvatarProps extends Pick<AvatarProps, "uri" | "name" | "size" | "textClassName"> {
  /** In percent. Without it the ring is empty. */
  progress?: number | null;
  color: string;
  trackColor?: string;
}

const ROOM = 10;
const STROKE = 3;

/** An avatar in a progress ring. */
export function ProgressAvatar({ progress, color, trackColor, size = 40, ...person }: ProgressAvatarProps) {
  const isDark = useIsDark();
  const box = size + ROOM;
  const ring = {
    cx: box / 2,
    cy: box / 2,
    r: (box - STROKE) / 2,
    strokeWidth: STROKE,
    fill: "none",
  };
  const circumference = 2 * Math.PI * ring.r;
  const part = Math.min(100, Math.max(0, progress ?? 0)) / 100;
  return (
    <View className="items-center justify-center" style={{ width: box, height: box }}>
      <Svg width={box} height={box} style={{ position: "absolute" }}>
        <Circle {...ring} stroke={trackColor ?? semanticColor("border", isDark)} />
        {/* Because of its round ends, an arc without length would still be a dot. */}
        {part > 0 ? (
          <Circle
            {...ring}
            stroke={color}
            strokeLinecap="round"
            strokeDasharray={[circumference * part, circumference]}
            transform={`rotate(-90 ${box / 2} ${box / 2})`}
          />
        ) : null}
      </Svg>
      <Avatar {...person} size={size} className="bg-m-primary/10" />
    </View>
  );
}
