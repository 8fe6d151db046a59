import { View } from "react-native";
import Svg, { Circle, G, Line } from "react-native-svg";
import { bodyPartLabelKey } from "@/domain/training/exercise-taxonomy";
import type { MuscleStateMap } from "@/domain/training/muscle-recovery";
import { useI18n } from "@/i18n/provider";
import { cn } from "@/ui/cn";
import { Text } from "@/ui/Text";
import { readableTextColor } from "@/ui/theme/color-math";
import { useIsDark } from "@/ui/theme/ThemeProvider";
import { LABEL_HEIGHT, labelColumn, PANEL_HEIGHT, type PlacedCallout } from "./callouts";
import type { RecoveryPalette } from "./palette";

interface CalloutsProps {
  callouts: readonly PlacedCallout[];
  panelWidth: number;
  states: MuscleStateMap;
  palette: RecoveryPalette;
}

/** Names the muscles beside the figure, each joined to its place. */
export const RecoveryCallouts = (props: CalloutsProps) => (
  <View pointerEvents="none" className="absolute inset-0">
    <CalloutLines {...props} />
    {props.callouts.map((callout) => (
      <CalloutLabel key={callout.group} callout={callout} {...props} />
    ))}
  </View>
);

function CalloutLines({ callouts, panelWidth, states, palette }: CalloutsProps) {
  const { lineStart } = labelColumn(panelWidth);
  const edge = { start: lineStart, end: panelWidth - lineStart };
  return (
    <Svg width={panelWidth} height={PANEL_HEIGHT} style={{ position: "absolute" }}>
      {callouts.map(({ group, side, anchorX, anchorY, centre }) => (
        <G key={group}>
          <Line
            x1={edge[side]}
            y1={centre}
            x2={anchorX}
            y2={anchorY}
            stroke={palette.seam}
            strokeWidth={1}
            opacity={0.45}
          />
          <Circle cx={anchorX} cy={anchorY} r={3} fill={palette[states[group]?.bucket ?? "fresh"]} />
        </G>
      ))}
    </Svg>
  );
}

function CalloutLabel({
  callout: { group, side, centre },
  panelWidth,
  states,
  palette,
}: Omit<CalloutsProps, "callouts"> & { callout: PlacedCallout }) {
  const { t } = useI18n();
  const isDark = useIsDark();
  const bucket = states[group]?.bucket ?? "fresh";
  const { margin, width } = labelColumn(panelWidth);
  const place = side === "start" ? { left: margin } : { right: margin };
  return (
    <View
      className={cn("absolute justify-center", side === "start" ? "items-start" : "items-end")}
      style={{
        top: centre - LABEL_HEIGHT / 2,
        height: LABEL_HEIGHT,
        width,
        ...place,
      }}
    >
      <Text tone="secondary" numberOfLines={1} allowFontScaling={false} className="text-11">
        {t(bodyPartLabelKey(group))}
      </Text>
      <Text
        tone="inherit"
        numberOfLines={1}
        allowFontScaling={false}
        className="font-bold text-12"
        style={{ color: readableTextColor(palette[bucket], isDark) }}
      >
        {t(`app.train.recovery.calloutState.${bucket}`)}
      </Text>
    </View>
  );
}
