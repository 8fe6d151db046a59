import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useKeyboardHeight } from "@/platform/keyboard/keyboard";

/** The bottom safe-area inset, or 0 above an open keyboard, which covers it. */
export const useBottomInset = (): number => Math.max(0, useSafeAreaInsets().bottom - useKeyboardHeight());
