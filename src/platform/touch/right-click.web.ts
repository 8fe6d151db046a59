import type { GestureResponderEvent } from "react-native";
import type * as rightClick from "./right-click";

/** With a mouse, nobody looks for a long press. */
export const pressedByRightClick: typeof rightClick.pressedByRightClick = (onLongPress) =>
  onLongPress
    ? {
        onContextMenu: (event: MouseEvent & GestureResponderEvent) => {
          // A long touch causes this event, too, and React Native Web has prevented it then.
          if (event.defaultPrevented) return;
          event.preventDefault();
          onLongPress(event);
        },
      }
    : undefined;
