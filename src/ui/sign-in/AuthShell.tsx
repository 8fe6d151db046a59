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
import { HABIT_MS } from "../use-meant-taps";
import { LocaleSwitcher } from "./LocaleSwitcher";
import { SlidingStep, type StepDirection } from "./SlidingStep";

interface AuthShellProps {
  /** Stays at the top while the content scrolls. */
  header?: ReactNode;
  /** Stays at the foot and rides on the keyboard. */
  footer?: ReactNode;
  /** Names the step that the content belongs to; a new one slides in. */
  animateKey?: string;
  animateDirection?: StepDirection;
  align?: "center" | "top";
  withLocaleSwitcher?: boolean;
  /** Turns true when the person has to do something at the end of the content, which then comes into view. */
  asksAtEnd?: boolean;
  children: ReactNode;
}

const ABOVE_KEYBOARD = 120;

/** From the second of these pages on, each comes in place of another. */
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
  // On the keyboard the footer stands without the room that it keeps from the screen's edge.
  const footerOnKeyboard = footer ? footerHeight - insets.bottom : 0;
  const isTop = align === "top";
  const [openedAt] = useState(() => performance.now());
  const closeKeyboard = () => {
    // A second tap out of habit was for the page before: this one's field is typed in by then.
    if (performance.now() - openedAt > HABIT_MS) Keyboard.dismiss();
  };
  useEffect(() => {
    isNextPage = true;
  }, []);
  const scroll = useRef<KeyboardAwareScrollViewRef>(null);
  // A step's question stands at its top, wherever the one before was left.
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
          {/* Within, since a step that slides out is still there while the next one is read. */}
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
            // What comes of a tap is said above the fields, from where the keyboard has pushed it out of view.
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
