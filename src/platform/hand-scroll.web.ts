import { now } from "./clock";
import { ignorePressOfDrag } from "./drag-press";
import type { HandScroll, HandScrollListener, HandScrollOptions } from "./hand-scroll";

/** A scroll this soon after a turn of the wheel or a key press comes from it. */
const FOLLOWS_WITHIN = 200;
const DRAGS_AFTER = 4;

/**
 * The browser tells neither who moves a scroll view nor where a drag or fling of it begins and ends, and it leaves
 * the view between two places. So a scroll that follows an input is the person's own, and it is led to its place when
 * it ends. A mouse can drag the view as a finger does.
 */
export function createHandScroll({ horizontal, interval }: HandScrollOptions): HandScroll {
  let listener: HandScrollListener | null = null;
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
    // It ends once more when it has arrived.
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

  const meet = (target: unknown) => {
    if (!(target instanceof HTMLElement) || target === view) return;
    view = target;
    // Ahead of the scroll's own report, which may also be left out.
    view.addEventListener("scroll", begin, { capture: true });
    view.addEventListener("scrollend", settle);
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
      if (!isDragging && Math.abs(way) < DRAGS_AFTER) return;
      if (!isDragging) ignorePressOfDrag();
      isDragging = true;
      move(element, before + way, "instant");
    };
    window.addEventListener("pointermove", follow, { signal });
    window.addEventListener("pointerup", end, { signal });
    window.addEventListener("pointercancel", end, { signal });
    window.addEventListener("selectstart", (event) => event.preventDefault(), { signal });
  };

  const heedKey = (event: KeyboardEvent) => {
    if (!event.defaultPrevented) inputUntil = now() + FOLLOWS_WITHIN;
  };

  return {
    listen: (next) => {
      listener = next;
      window.addEventListener("keydown", heedKey);
      return () => {
        listener = null;
        window.removeEventListener("keydown", heedKey);
      };
    },
    props: {
      horizontal,
      // The keyboard steps the control around it.
      tabIndex: -1,
      scrollEventThrottle: 16,
      onPointerDown: ({ currentTarget, nativeEvent }) => {
        meet(currentTarget);
        inputUntil = Number.POSITIVE_INFINITY;
        const down: unknown = nativeEvent;
        if (view && down instanceof PointerEvent && down.pointerType === "mouse") drag(view, down);
      },
      // A finger that scrolls never gets here: the browser takes its pointer over.
      onPointerUp: () => {
        if (!isByHand) inputUntil = 0;
      },
      ...{
        onWheel: ({ currentTarget }: { currentTarget: unknown }) => {
          meet(currentTarget);
          inputUntil = now() + FOLLOWS_WITHIN;
        },
      },
      onScroll: ({ nativeEvent: { contentOffset } }) =>
        listener?.onScroll(horizontal ? contentOffset.x : contentOffset.y, isByHand),
    },
  };
}
