import { View } from "react-native";
import { cn } from "./cn";
import { useTapGuard } from "./use-tap-guard";

interface ScrimProps {
  className: string;
  onPress?: () => void;
}

/**
 * The dimmed backdrop of an overlay. It reacts to taps, but isn't focusable: keyboards and screen readers have the back
 * key.
 */
export function Scrim({ className, onPress }: ScrimProps) {
  const taps = useTapGuard();
  return (
    <View
      testID="scrim"
      className={cn("absolute inset-0", className)}
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => {
        // Otherwise the browser fires a click a moment later, on what is behind the scrim.
        event.preventDefault();
        if (taps.acceptTap(event)) onPress?.();
      }}
    />
  );
}
