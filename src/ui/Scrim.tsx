import { View } from "react-native";
import { cn } from "./cn";

/**
 * The darkened app behind an overlay. It answers to a tap; for the keyboard and for screen readers there is the
 * back key, so neither of them stops here.
 */
export function Scrim({ className, onPress }: { className: string; onPress?: () => void }) {
  return (
    <View
      testID="scrim"
      className={cn("absolute inset-0", className)}
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => {
        // A browser would click, a moment later, on what lies behind by then.
        event.preventDefault();
        onPress?.();
      }}
    />
  );
}
