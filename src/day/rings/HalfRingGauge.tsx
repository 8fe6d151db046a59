import { useFocusEffect } from "expo-router";
import { useCallback, useState } from "react";
import { View } from "react-native";
import Svg, { Defs, LinearGradient, Path, Stop } from "react-native-svg";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { HalfRing } from "./HalfRing";
import { HeadShadow } from "./HeadShadow";
import {
  HALF_RING_GAUGE_HEIGHT,
  HALF_RING_GAUGE_WIDTH,
  halfRingIconBox,
  halfRingShape,
  quarterPath,
} from "./half-ring-shape";
import { RingIcon } from "./RingIcon";
import { baselineShift, RingLabel } from "./RingLabel";
import type { ShinyColor } from "./ring-colors";

const STAGGER_MS = 140;
const LABEL_SIZE = 12;
/** The length of arc from the top to the label, which leaves room for the icon. */
const LABEL_OFFSET = 24;
const INSET = baselineShift(LABEL_SIZE);

export interface GaugeRing {
  key: string;
  colors: ShinyColor;
  /** 1 is full; up to 2 shows as a second lap. */
  share: number;
  label: string | null;
  iconSource: string | null;
}

interface HalfRingGaugeProps {
  /** The prefix of the SVG ids. In browsers these are global, so it has to be unique on the page. */
  idPrefix: string;
  /** At most four, the outermost first. */
  rings: readonly GaugeRing[];
  displayWidth?: number;
}

/** Concentric half rings, which fill up whenever their screen gets the focus. */
export function HalfRingGauge({ idPrefix, rings, displayWidth = HALF_RING_GAUGE_WIDTH }: HalfRingGaugeProps) {
  const { isDark } = useAppTheme();
  const [replay, setReplay] = useState(0);
  useFocusEffect(useCallback(() => setReplay((count) => count + 1), []));

  const scale = displayWidth / HALF_RING_GAUGE_WIDTH;
  const size = { width: displayWidth, height: HALF_RING_GAUGE_HEIGHT * scale };
  const shadowId = `${idPrefix}CapShadow`;
  const drawn = rings.map((ring, index) => ({
    ring,
    shape: halfRingShape(index, isRtlLayout),
    delay: STAGGER_MS * index,
    paintId: `${idPrefix}Gradient-${ring.key}`,
    labelId: `${idPrefix}LabelPath-${ring.key}`,
  }));

  return (
    // The shapes are mirrored already, so the layout direction must not mirror them again.
    <View pointerEvents="none" style={[size, { direction: "ltr" }]}>
      <Svg {...size} viewBox={`0 0 ${HALF_RING_GAUGE_WIDTH} ${HALF_RING_GAUGE_HEIGHT}`}>
        <Defs>
          <HeadShadow id={shadowId} strength={0.55} />
          {drawn.map(({ ring, paintId }) => (
            <LinearGradient
              key={paintId}
              id={paintId}
              gradientUnits="userSpaceOnUse"
              x1={0}
              y1={0}
              x2={0}
              y2={HALF_RING_GAUGE_HEIGHT}
            >
              <Stop offset={0} stopColor={ring.colors.deep} />
              <Stop offset={1} stopColor={ring.colors.bright} />
            </LinearGradient>
          ))}
          {drawn.map(({ shape, labelId }) => (
            <Path key={labelId} id={labelId} d={quarterPath(shape, INSET)} />
          ))}
        </Defs>
        {drawn.map(({ ring, shape, delay, paintId }) => (
          <HalfRing
            key={ring.key}
            shape={shape}
            share={ring.share}
            delay={delay}
            replay={replay}
            paint={`url(#${paintId})`}
            shadow={`url(#${shadowId})`}
            track={ring.colors.deep}
            trackOpacity={isDark ? 0.24 : 0.16}
          />
        ))}
        {drawn.map(({ ring, shape, delay, labelId }) => {
          if (!ring.label) return null;
          const r = shape.radius - INSET;
          const fromTop = (LABEL_OFFSET * r) / shape.radius;
          return (
            <RingLabel
              key={ring.key}
              pathId={labelId}
              size={LABEL_SIZE}
              offset={isRtlLayout ? (Math.PI * r) / 2 - fromTop : fromTop}
              endsThere={isRtlLayout}
              delay={delay}
              label={ring.label}
            />
          );
        })}
      </Svg>
      {drawn.map(({ ring, shape, delay }) =>
        ring.iconSource ? (
          <RingIcon key={ring.key} src={ring.iconSource} delay={delay} {...halfRingIconBox(shape, scale)} />
        ) : null,
      )}
    </View>
  );
}
