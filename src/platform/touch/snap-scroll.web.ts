import { now } from "../clock";
import { ignorePressOfDrag } from "./drag-press";
import type { SnapScroll, SnapScrollListener, SnapScrollOptions } from "./snap-scroll";

/** A scroll this soon after a wheel turn or key press was caused by it. */
const FOLLOWS_WITHIN_MS = 200;
const DRAGS_AFTER_PX = 4;
const STILL_AFTER_MS = 150;

/** Polyfill for "scrollend", which Safari lacks before 26.2: no scrolling for a moment, and no touch. */
function listenForStillness(view: HTMLElement, listener: () => void): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isHeld = false;
  const hear = ({ type, touches }: Event & { touches?: TouchList }) => {
    if (type !== "scroll") isHeld = Boolean(touches?.length);
    clearTimeout(timer);
    if (!isHeld) timer = setTimeout(listener, STILL_AFTER_MS);
  };
  for (const type of ["scroll", "touchstart", "touchend", "touchcancel"]) view.addEventListener(type, hear);
}

/**
 * Browsers don't tell whether the user or the app scrolls a view, nor where a drag or fling begins and ends, and they
 * don't snap it. So a scroll after an input counts as the user's, and is snapped here when it ends. A mouse can drag
 * the view as a finger does.
 */
export function createSnapScroll({ horizontal, interval }: SnapScrollOptions): SnapScroll {
  let listener: SnapScrollListener | null = null;
  let view: HTMLElement | null = null;
  let inputUntil = 0;
  let isByHand = false;
  let isDragging = false;

  const offsetOf = (element: HTMLElement) => (horizontal ? element.scrollLeft : element.scrollTop);
  const move = (element: HTMLElement, offset: number, behavior: ScrollBehavior) =>
    element.scroll({ [horizontal ? "left" : "top"]: offset, behavior });

  const settle = () => {
    if (!view || !isByHand || isDragging) return;
    const offset = offsetOf(view);
    const room = horizontal ? view.scrollWidth - view.clientWidth : view.scrollHeight - view.clientHeight;
    const place = Math.min(Math.round(offset / interval) * interval, room);
    // `settle` is called again when this scroll has ended.
    if (Math.abs(place - offset) >= 1) return move(view, place, "smooth");
    isByHand = false;
    inputUntil = 0;
    listener?.onRest(place, true);
  };

  const begin = () => {
    if (isByHand || now() >= inputUntil) return;
    isByHand = true;
    listener?.onBegin();
  };

  const listenTo = (target: unknown) => {
    if (!(target instanceof HTMLElement) || target === view) return;
    view = target;
    // Earlier than `onScroll`, which may also be skipped.
    view.addEventListener("scroll", begin, { capture: true });
    if ("onscrollend" in window) view.addEventListener("scrollend", settle);
    else listenForStillness(view, settle);
  };

  const drag = (element: HTMLElement, down: PointerEvent) => {
    const place = (event: PointerEvent) => (horizontal ? event.clientX : event.clientY);
    const before = offsetOf(element);
    const ended = new AbortController();
    const { signal } = ended;
    const end = () => {
      ended.abort();
      isDragging = false;
      settle();
    };
    const follow = (event: PointerEvent) => {
      const way = place(down) - place(event);
      if (!isDragging && Math.abs(way) < DRAGS_AFTER_PX) return;
      if (!isDragging) ignorePressOfDrag();
      isDragging = true;
      move(element, before + way, "instant");
    };
    window.addEventListener("pointermove", follow, { signal });
    window.addEventListener("pointerup", end, { signal });
    window.addEventListener("pointercancel", end, { signal });
    window.addEventListener("selectstart", (event) => event.preventDefault(), { signal });
  };

  const noteKey = (event: KeyboardEvent) => {
    if (!event.defaultPrevented) inputUntil = now() + FOLLOWS_WITHIN_MS;
  };

  return {
    listen: (next) => {
      listener = next;
      window.addEventListener("keydown", noteKey);
      return () => {
        listener = null;
        window.removeEventListener("keydown", noteKey);
      };
    },
    props: {
      horizontal,
      // The keyboard steps the control around it.
      tabIndex: -1,
      scrollEventThrottle: 16,
      onPointerDown: ({ currentTarget, nativeEvent }) => {
        listenTo(currentTarget);
        inputUntil = Number.POSITIVE_INFINITY;
        const down: unknown = nativeEvent;
        if (view && down instanceof PointerEvent && down.pointerType === "mouse") drag(view, down);
      },
      // Not called after a scroll by touch: the browser cancels its pointer.
      onPointerUp: () => {
        if (!isByHand) inputUntil = 0;
      },
      // Spread, because React Native's types lack this prop of browsers.
      ...{
        onWheel: ({ currentTarget }: { currentTarget: unknown }) => {
          listenTo(currentTarget);
          inputUntil = now() + FOLLOWS_WITHIN_MS;
        },
      },
      onScroll: ({ nativeEvent: { contentOffset } }) =>
        listener?.onScroll(horizontal ? contentOffset.x : contentOffset.y, isByHand),
    },
  };
}
