import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useKeyboardHeight } from "@/platform/keyboard";

/** The room that keeps something clear of the phone's lower edge. The keyboard covers that edge: above it there is none. */
export const useEdgeRoom = (): number => Math.max(0, useSafeAreaInsets().bottom - useKeyboardHeight());
