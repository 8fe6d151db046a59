import { useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { LEAST_SHARE, type ShrinkingLine } from "./shrinking-line";

/** Android rounds letters up to whole pixels, so a line may need a little more than was reckoned. */
const SPARE = 1.02;

/**
 * Android shrinks a line by itself, but knows no end: it goes down to letters that nobody can read. So the line is
 * measured here, and shrinks in one step.
 */
export function useShrinkToFit(text: string, leastAtUsualSize = LEAST_SHARE): ShrinkingLine {
  const { width, fontScale } = useWindowDimensions();
  const least = leastAtUsualSize / Math.max(1, fontScale);
  // A running figure keeps its size.
  const key = `${width} ${fontScale} ${text.replace(/\d/g, "0")}`;
  const [fit, setFit] = useState({ key, needed: 0, room: 0 });
  const { needed, room } = fit.key === key ? fit : { needed: 0, room: 0 };
  const share = needed > room && room > 0 ? Math.max(least, room / needed) : 1;
  const seen = useRef({ isCut: false, room: 0 });

  const props: ShrinkingLine["props"] = {
    // A line without an ellipsis tells of all its words, though only the first of them are seen.
    ellipsizeMode: share > least ? "clip" : "tail",
    onTextLayout: ({ nativeEvent: { lines } }) => {
      seen.current.isCut = lines.length > 1;
      if (lines.length < 2) return;
      const whole = lines.reduce((sum, line) => sum + line.width, 0) / share;
      setFit({ key, needed: SPARE * Math.max(whole, needed), room: seen.current.room });
    },
    onLayout: ({ nativeEvent: { layout } }) => {
      const { isCut } = seen.current;
      seen.current.room = layout.width;
      setFit((now) => {
        if (isCut) return { ...now, room: layout.width };
        // Wider than all the room there was: it begins anew.
        return now.needed > 0 && layout.width > now.room ? { ...now, needed: 0 } : now;
      });
    },
  };
  return { share, props };
}
