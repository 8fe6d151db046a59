import { View } from "react-native";
import { useHasLargeFont } from "./font-scaling";
import { Text } from "./Text";

interface SessionFactsProps {
  muscles: string;
  duration: string;
}

/** Keeps the line's height until the exercises are loaded. */
const EMPTY_LINE = "\u00a0";

/** A session in one line. Only the muscles are truncated, since half of a number would be a wrong one. */
export function SessionFacts({ muscles, duration }: SessionFactsProps) {
  const wraps = useHasLargeFont();
  if (wraps || !muscles || !duration)
    return (
      <Text tone="secondary" numberOfLines={1} className="text-13">
        {[muscles, duration].filter(Boolean).join(" · ") || EMPTY_LINE}
      </Text>
    );
  return (
    <View className="flex-row">
      <Text tone="secondary" numberOfLines={1} className="shrink text-13">
        {muscles}
      </Text>
      <Text tone="secondary" className="shrink-0 text-13">{`\u00a0· ${duration}`}</Text>
    </View>
  );
}
