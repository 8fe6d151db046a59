import { View } from "react-native";
import { cn } from "./cn";
import { useMeantTaps } from "./use-meant-taps";

interface ScrimProps {
  className: string;
  onPress?: () => void;
}

/**
 * The darkened app behind an overlay. It answers to a tap; for the keyboard and for screen readers there is the
 * back key, so neither of them stops here.
 */
export function Scrim({ className, onPress }: ScrimProps) {
  const taps = useMeantTaps();
  return (
    <View
      testID="scrim"
      className={cn("absolute inset-0", className)}
      onStartShouldSetResponder={() => true}
      onResponderRelease={(event) => {
        // A browser would click, a moment later, on what lies behind by then.
        event.preventDefault();
        if (taps.counts(event)) onPress?.();
      }}
    />
  );
}
