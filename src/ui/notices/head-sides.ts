import { useContext, useLayoutEffect, useState } from "react";
import { createValueStore } from "@/platform/value-store";
import { PageShownContext } from "../page-shown";

/** How far the buttons of a head reach in from the screen's edges; 0 where there are none. */
export interface HeadSides {
  start: number;
  end: number;
}

/** Room for a round button on either side, where no head tells anything. */
const ONE_BUTTON: HeadSides = { start: 60, end: 60 };
/** For a head that is taken up by buttons: notices stand below it. */
export const FULL_HEAD: HeadSides = { start: 1000, end: 1000 };
const BESIDE_BUTTON = 6;
const MARGIN = 16;

const heads = createValueStore<readonly (HeadSides & { head: symbol })[]>([]);

/** The sides of the head in front. */
export const useSidesInFront = (): HeadSides => heads.useValue().at(-1) ?? ONE_BUTTON;

/**
 * For each head of a page or sheet: notices stand between its buttons. Of several heads the one counts that has come
 * into view last.
 */
export function useHeadSides({ start, end }: HeadSides, isShown = true): void {
  const isInView = useContext(PageShownContext) && isShown;
  const [head] = useState(() => Symbol("head"));
  useLayoutEffect(() => {
    if (!isInView) return;
    heads.set([...heads.get(), { head, ...ONE_BUTTON }]);
    return () => heads.set(heads.get().filter((other) => other.head !== head));
  }, [head, isInView]);
  useLayoutEffect(() => {
    const kept = (side: number) => Math.max(MARGIN, side + BESIDE_BUTTON);
    const sides = { head, start: kept(start), end: kept(end) };
    if (isInView) heads.set(heads.get().map((other) => (other.head === head ? sides : other)));
  }, [head, isInView, start, end]);
}
