import { useContext, useLayoutEffect, useState } from "react";
import { createValueStore } from "@/platform/value-store";
import { PageShownContext } from "../page-shown";

/** How far a header's buttons reach in from the screen's edges; 0 if there are none. */
export interface NoticeInsets {
  start: number;
  end: number;
}

/** The default, with one round button on either side. */
const ONE_BUTTON: NoticeInsets = { start: 60, end: 60 };
/** For a header full of buttons: notices are placed below it. */
export const NO_NOTICE_ROOM: NoticeInsets = { start: 1000, end: 1000 };
const BESIDE_BUTTON = 6;
const MARGIN = 16;

const heads = createValueStore<readonly (NoticeInsets & { head: symbol })[]>([]);

/** The insets of the header in front. */
export const useCurrentNoticeInsets = (): NoticeInsets => heads.useValue().at(-1) ?? ONE_BUTTON;

/** Registers the header of a page or sheet, so that notices fit between its buttons. The header shown last counts. */
export function useNoticeInsets({ start, end }: NoticeInsets, isShown = true): void {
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
