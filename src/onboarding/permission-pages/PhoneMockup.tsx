import type { ReactNode } from "react";
import { View } from "react-native";
import { gradientFill } from "@/platform/screen/gradient-fill";
import { withAlpha } from "@/ui/theme/color-math";
import { useAppTheme } from "@/ui/theme/ThemeProvider";

const CUT_OFF_HEIGHT = 80;

/** The upper part of a phone that fades into the page. Hidden from screen readers, since it is only a picture. */
export function PhoneMockup({ height = 210, children }: { height?: number; children: ReactNode }) {
  const { paper } = useAppTheme().palette;
  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      className="w-full items-center overflow-hidden"
      style={{ height }}
    >
      <View
        className="w-220 overflow-hidden border-m-faint bg-m-bg"
        style={{ height: height + CUT_OFF_HEIGHT, borderRadius: 34, borderWidth: 6 }}
      >
        {children}
      </View>
      <View
        className="absolute inset-x-0 bottom-0"
        style={[
          { height: height * 0.45 },
          gradientFill([
            [withAlpha(paper, 0), 0],
            [paper, 100],
          ]),
        ]}
      />
    </View>
  );
}
