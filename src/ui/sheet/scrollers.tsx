import {
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
  createBottomSheetScrollableComponent,
  SCROLLABLE_TYPE,
} from "@gorhom/bottom-sheet";
import type { ComponentProps } from "react";
import type { ScrollViewProps } from "react-native";
import { KeyboardAwareScrollView, type KeyboardAwareScrollViewProps } from "react-native-keyboard-controller";
import Animated from "react-native-reanimated";
import { withUniwind } from "uniwind";

/** How far above the keyboard a focused field is kept. */
export const KEYBOARD_OFFSET = 24;

// The mode "layout" adds no view around the scroller: on Android the sheet's gesture would attach to that view, and the
// list wouldn't scroll.
const MovedByTheSheet = createBottomSheetScrollableComponent<
  BottomSheetScrollViewMethods,
  KeyboardAwareScrollViewProps
>(SCROLLABLE_TYPE.SCROLLVIEW, Animated.createAnimatedComponent(KeyboardAwareScrollView));

/** Scrolls within a sheet's gestures and keeps the focused field above the keyboard. */
export const SheetKeyboardAwareScrollView = withUniwind((props: ComponentProps<typeof MovedByTheSheet>) => (
  <MovedByTheSheet {...props} mode="layout" />
));

/** Scrolls within a sheet's gestures; the sheet itself moves above the keyboard. */
export const SheetScrollView = withUniwind(({ children, ...rest }: ScrollViewProps) => (
  <BottomSheetScrollView {...rest}>{children}</BottomSheetScrollView>
));

/** The same for pages, which have no gestures of their own. */
export const ScreenKeyboardAwareScrollView = withUniwind(
  (props: ComponentProps<typeof KeyboardAwareScrollView>) => (
    <KeyboardAwareScrollView {...props} mode="layout" />
  ),
);
