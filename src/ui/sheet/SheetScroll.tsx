import { ScrollView, type ScrollViewProps } from "react-native";
import { useScrollEnd } from "../scroll-end";
import { useSheetContext } from "./SheetContext";
import {
  KEYBOARD_OFFSET,
  ScreenKeyboardAwareScrollView,
  SheetKeyboardAwareScrollView,
  SheetScrollView,
} from "./scrollers";

export interface SheetScrollProps extends ScrollViewProps {
  /** How far above the keyboard a focused field is kept, where the scroller does that. */
  bottomOffset?: number;
}

/** A body that scrolls, in a sheet of either kind or on a page. */
export function SheetScroll({ bottomOffset = KEYBOARD_OFFSET, ...rest }: SheetScrollProps) {
  const { insideSheet, insideScreen, scrollsFieldsAboveKeyboard } = useSheetContext();
  // A tap on a control reaches it also while the keyboard is open.
  const props = useScrollEnd({ keyboardShouldPersistTaps: "handled", ...rest });
  if (insideSheet && scrollsFieldsAboveKeyboard) {
    return <SheetKeyboardAwareScrollView bottomOffset={bottomOffset} {...props} />;
  }
  if (insideSheet) return <SheetScrollView {...props} />;
  if (insideScreen) return <ScreenKeyboardAwareScrollView bottomOffset={bottomOffset} {...props} />;
  return <ScrollView {...props} />;
}
