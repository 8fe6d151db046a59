import { View } from "react-native";
import { cn } from "./cn";
import { useMeantTaps } from "./use-meant-taps";

interface ScrimProps {
  className: string;
  onPress?: () => void;
  /** Behind a question, which "Close" may have brought: a second tap there is no answer to it. */
  isQuestion?: boolean;
}

/**
 * The darkened app behind an overlay. It answers to a tap; for the keyboard and for screen readers there is the
 * back key, so neither of them stops here.
 */
export function Scrim({ className, onPress, isQuestion = false }: ScrimProps) {
  const taps = useMeantTaps({ wayOut: isQuestion ? "question" : "beside" });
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
