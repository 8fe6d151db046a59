import Svg, { Circle, Path } from "react-native-svg";
import type { NoticeKind } from "@/platform/notice";

const MARKS: Readonly<Record<NoticeKind, { ring: boolean; paths: readonly string[] }>> = {
  success: { ring: true, paths: ["m9 12 2 2 4-4"] },
  error: { ring: true, paths: ["m15 9-6 6", "m9 9 6 6"] },
  info: { ring: true, paths: ["M12 16v-4", "M12 8h.01"] },
  warning: {
    ring: false,
    paths: [
      "m21.73 18-8-14a2 2 0 0 0-3.48 0l-8 14A2 2 0 0 0 4 21h16a2 2 0 0 0 1.73-3",
      "M12 9v4",
      "M12 17h.01",
    ],
  },
};

export function NoticeIcon({ kind, color }: { kind: NoticeKind; color: string }) {
  const { ring, paths } = MARKS[kind];
  return (
    <Svg
      width={20}
      height={20}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={2}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      {ring ? <Circle cx={12} cy={12} r={10} /> : null}
      {paths.map((d) => (
        <Path key={d} d={d} />
      ))}
    </Svg>
  );
}
