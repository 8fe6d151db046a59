import { View } from "react-native";
import { useHasLargeFont } from "./font-scaling";
import { Text } from "./Text";

interface SessionFactsProps {
  muscles: string;
  duration: string;
}

/** Keeps the line's height until the exercises are loaded. */
const EMPTY_LINE = "\u00a0";

/**
 * What a session trains, and how long it takes. Only the muscles are truncated, since half of a number would be a wrong
 * one. With a large system font, the duration moves below them.
 */
export function SessionFacts({ muscles, duration }: SessionFactsProps) {
  const isStacked = useHasLargeFont();
  return (
    <View className={isStacked ? undefined : "flex-row"}>
      <Text tone="secondary" numberOfLines={1} className="shrink text-13">
        {muscles || duration || EMPTY_LINE}
      </Text>
      {muscles && duration ? (
        <Text tone="secondary" className="shrink-0 text-13">
          {isStacked ? duration : `\u00a0· ${duration}`}
        </Text>
      ) : null}
    </View>
  );
}
