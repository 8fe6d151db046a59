import { useRef, useState } from "react";
import { useWindowDimensions } from "react-native";
import { LEAST_SHARE, type ShrinkingLine } from "./shrinking-line";

/** Android rounds letters up to whole pixels, so a line may need a little more than calculated. */
const SPARE = 1.02;

/** In pixels. A line that is half a pixel too wide loses its last word already. */
const INACCURACY = 0.01;

/**
 * Android can shrink a line by itself, but down to unreadable letters. So the line is measured here, and shrinks in one
 * step.
 */
export function useShrinkToFit(text: string, leastAtUsualSize = LEAST_SHARE): ShrinkingLine {
  const { width, fontScale, scale: density } = useWindowDimensions();
  const least = leastAtUsualSize / Math.max(1, fontScale);
  // Which digits they are doesn't matter: a running counter keeps its size.
  const key = `${width} ${fontScale} ${text.replace(/\d/g, "0")}`;
  const [fit, setFit] = useState({ key, needed: 0, room: 0 });
  const { needed, room } = fit.key === key ? fit : { needed: 0, room: 0 };
  const share = needed > room && room > 0 ? Math.max(least, room / needed) : 1;
  const seen = useRef({ length: 0, atFullSize: 0, room: 0 });

  const isMore = (one: number, other: number) => (one - other) * density > INACCURACY;
  // Android reports the text and its box separately, and each only when it has changed. If both have, both are reported
  // before the next render.
  const learn = (news: Partial<typeof seen.current>) => {
    const now = Object.assign(seen.current, news);
    setFit((before) => {
      const known = before.key === key ? before.needed : 0;
      const isFullSize = share === 1;
      // Android counts the lines in a box that may be a pixel wider, so a single one may be cut, too.
      if (now.room > 0 && isMore(now.length, now.room))
        return { key, needed: Math.max(SPARE * now.atFullSize, isFullSize ? 0 : known), room: now.room };
      // It fits at its full size after all, or the box has become wider: measure again from the full size.
      return known > 0 && (isFullSize || isMore(now.room, before.room)) ? { ...before, needed: 0 } : before;
    });
  };

  const props: ShrinkingLine["props"] = {
    // Without an ellipsis, Android reports all words of a line, even if only the first ones are visible.
    ellipsizeMode: share > least ? "clip" : "tail",
    onTextLayout: ({ nativeEvent: { lines } }) => {
      const length = lines.reduce((sum, line) => sum + line.width, 0);
      learn({ length, atFullSize: length / share });
    },
    onLayout: ({ nativeEvent: { layout } }) => learn({ room: layout.width }),
  };
  return { share, props };
}
