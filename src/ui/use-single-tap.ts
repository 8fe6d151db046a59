import { useRef } from "react";
import { nextFrame } from "@/platform/next-frame";

/**
 * Hears a double tap as one. Nobody can have meant the second: it comes before the first has shown anything. A bill
 * would go out twice, since a form knows only a moment later that it is being saved.
 */
export function useSingleTap<Event>(onPress: ((event: Event) => void) | undefined) {
  const isAnswering = useRef(false);
  if (!onPress) return undefined;
  return (event: Event) => {
    if (isAnswering.current) return;
    isAnswering.current = true;
    void nextFrame().then(() => {
      isAnswering.current = false;
    });
    onPress(event);
  };
}
