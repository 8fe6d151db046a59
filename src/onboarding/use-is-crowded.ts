import { useWindowDimensions } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useRoomForLetters } from "@/ui/room-for-letters";

/** What a question takes down to the answer chosen at first, with its scene and letters at their usual size. */
const WHOLE_QUESTION = 560;

/**
 * Whether large letters would push the chosen answer out of view, and so be stored unseen. The scene makes room then,
 * and what explains the question stands below the answers.
 */
export function useIsCrowded(): boolean {
  const insets = useSafeAreaInsets();
  const room = useWindowDimensions().height - insets.top - insets.bottom;
  const needed = useRoomForLetters(WHOLE_QUESTION, WHOLE_QUESTION);
  return needed > WHOLE_QUESTION && room < needed;
}
