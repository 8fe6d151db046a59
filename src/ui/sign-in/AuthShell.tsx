import { type ReactNode, useEffect, useRef, useState } from "react";
import { Keyboard, View } from "react-native";
import {
  KeyboardAwareScrollView,
  type KeyboardAwareScrollViewRef,
  KeyboardStickyView,
} from "react-native-keyboard-controller";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { cn } from "../cn";
import { StepInPlace } from "../StepInPlace";
import { DOUBLE_TAP_MS } from "../use-tap-guard";
import { LocaleSwitcher } from "./LocaleSwitcher";
import { SlidingStep, type StepDirection } from "./SlidingStep";

interface AuthShellProps {
  /** Stays at the top while the content scrolls. */
  header?: ReactNode;
  /** Stays at the bottom, or above an open keyboard. */
  footer?: ReactNode;
  /** Identifies the step: the content of a new one slides in. */
  animateKey?: string;
  animateDirection?: StepDirection;
  align?: "center" | "top";
  withLocaleSwitcher?: boolean;
  /** True once there is something to do at the end of the content, which is then scrolled into view. */
  asksAtEnd?: boolean;
  children: ReactNode;
}

const ABOVE_KEYBOARD = 120;

/** From the second of these pages on, each replaces another one. */
let isNextPage = false;

const PADDING = {
  top: { paddingHorizontal: 24, paddingVertical: 8 },
  center: { paddingHorizontal: 24, paddingVertical: 16, flexGrow: 1, justifyContent: "center" },
} as const;

/** The layout of the entry pages. */
export function AuthShell({
  header,
  footer,
  animateKey,
  animateDirection = "forward",
  align = "center",
  withLocaleSwitcher = false,
  asksAtEnd = false,
  children,
}: AuthShellProps) {
  const insets = useSafeAreaInsets();
  const [footerHeight, setFooterHeight] = useState(0);
  // Above the keyboard, the footer has no bottom inset.
  const footerOnKeyboard = footer ? footerHeight - insets.bottom : 0;
  const isTop = align === "top";
  const [openedAt] = useState(() => performance.now());
  const closeKeyboard = () => {
    // A habitual second tap was meant for the previous page: this page's field has the keyboard by then.
    if (performance.now() - openedAt > DOUBLE_TAP_MS) Keyboard.dismiss();
  };
  useEffect(() => {
    isNextPage = true;
  }, []);
  const scroll = useRef<KeyboardAwareScrollViewRef>(null);
  // Starts each step at its top, where its question is.
  useEffect(() => {
    if (animateKey) scroll.current?.scrollTo({ y: 0, animated: false });
  }, [animateKey]);
  useEffect(() => {
    if (asksAtEnd) scroll.current?.scrollToEnd();
  }, [asksAtEnd]);

  return (
    <View className="flex-1 bg-m-paper">
      {header}
      <KeyboardAwareScrollView
        ref={scroll}
        mode="layout"
        style={{ flex: 1 }}
        contentContainerStyle={PADDING[align]}
        keyboardShouldPersistTaps="handled"
        bottomOffset={footerOnKeyboard + ABOVE_KEYBOARD}
        extraKeyboardSpace={Math.max(0, footerOnKeyboard)}
      >
        <SlidingStep
          stepKey={animateKey}
          direction={animateDirection}
          className={cn("w-full max-w-448 self-center", isTop ? "gap-20 pb-16" : "gap-16")}
        >
          {/* Inside `SlidingStep`, because the old step is still mounted while the next one is read out. */}
          <StepInPlace step={animateKey} isNext={isNextPage}>
            {children}
          </StepInPlace>
        </SlidingStep>
      </KeyboardAwareScrollView>
      {withLocaleSwitcher ? (
        <View className="items-center pb-12">
          <LocaleSwitcher />
        </View>
      ) : null}
      {footer ? (
        <KeyboardStickyView offset={{ closed: 0, opened: insets.bottom }}>
          <View
            // The result of a tap is shown above the fields, where an open keyboard has pushed it out of view.
            onTouchEnd={closeKeyboard}
            onLayout={({ nativeEvent }) => setFooterHeight(Math.round(nativeEvent.layout.height))}
          >
            {footer}
          </View>
        </KeyboardStickyView>
      ) : null}
    </View>
  );
}
