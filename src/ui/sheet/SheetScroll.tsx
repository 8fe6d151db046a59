import { ScrollView, type ScrollViewProps } from "react-native";
import { useScrollEnd } from "../scroll-end";
import { useSheetContext } from "./SheetContext";
import {
  KEYBOARD_OFFSET,
  ScreenKeyboardAwareScrollView,
  SheetKeyboardAwareScrollView,
  SheetScrollView,
} from "./scrollers";
import { useBottomOffset } from "./sheet-foot";

export interface SheetScrollProps extends ScrollViewProps {
  /**
   * The minimum distance of a focused field from the keyboard, if the scroller handles that. It is larger if a footer
   * or buttons stand on the keyboard.
   */
  bottomOffset?: number;
}

/** A body that scrolls, in a sheet of either kind or on a page. */
export function SheetScroll({ bottomOffset: wanted = KEYBOARD_OFFSET, onLayout, ...rest }: SheetScrollProps) {
  const { insideSheet, insideScreen, scrollsFieldsAboveKeyboard } = useSheetContext();
  const { bottomOffset, findButtons } = useBottomOffset(wanted);
  const props = useScrollEnd({
    // A tap on a control reaches it also while the keyboard is open.
    keyboardShouldPersistTaps: "handled",
    ...rest,
    onLayout: (event) => {
      findButtons(event);
      onLayout?.(event);
    },
  });
  if (insideSheet && scrollsFieldsAboveKeyboard) {
    return <SheetKeyboardAwareScrollView bottomOffset={bottomOffset} {...props} />;
  }
  if (insideSheet) return <SheetScrollView {...props} />;
  if (insideScreen) return <ScreenKeyboardAwareScrollView bottomOffset={bottomOffset} {...props} />;
  return <ScrollView {...props} />;
}
