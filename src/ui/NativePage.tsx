import { type ReactNode, useContext, useState } from "react";
import { Modal } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { createBackStack } from "@/platform/back-stack";
import { useWindowOpening } from "@/platform/keyboard";
import { keepPageOut } from "@/platform/keyboard-stops";
import { IN_VIEW_FOR_MS } from "@/platform/window-shown";
import { BackKeyContext } from "./back-key";
import { GlassCardProvider } from "./GlassCardProvider";
import { AppToaster } from "./notices/AppToaster";
import { PageOpeningContext } from "./page-opening";
import { PageShownContext } from "./page-shown";
import { useWayBack } from "./read-on";
import { RowAbout } from "./row-about";
import { SheetContext, type SheetPlace } from "./sheet/SheetContext";
import { SheetHost, useLayer } from "./sheet/SheetHost";
import { useIsDark } from "./theme/ThemeProvider";
import { semanticColor } from "./theme/tokens";
import { useInUse } from "./use-in-use";
import { noteChangedView } from "./use-meant-taps";
import { useOpened } from "./use-opened";

export interface NativePageProps {
  open: boolean;
  /** It stays a moment longer, but only to be seen. */
  isLeaving?: boolean;
  /** What a screen reader calls the page. */
  name?: string;
  /** "fade" lets the app show through, "slide" covers it. */
  animation: "fade" | "slide";
  /** Someone goes back, and nothing on the page has dealt with it. */
  onBack?: () => void;
  /** The page has gone. Android doesn't tell. */
  onGone?: () => void;
  place?: SheetPlace;
  children: ReactNode;
}

const ON_A_PAGE: SheetPlace = { insideSheet: false, insideScreen: false };

/**
 * A page of the system that lies over the whole app. Nothing of the app can show above it, so it brings its own
 * places for gestures, sheets and notices, and hands the back key to the sheets on it first.
 */
export function NativePage({
  open: isWanted,
  isLeaving = false,
  name,
  animation,
  onBack,
  onGone,
  place = ON_A_PAGE,
  children,
}: NativePageProps) {
  const open = useContext(PageShownContext) && isWanted;
  const [back] = useState(createBackStack);
  const { opening } = useOpened(open);
  const { isOpening, hasShown } = useWindowOpening(opening);
  const isDark = useIsDark();
  const goBack = useWayBack(open);
  useInUse(open);
  useLayer(open, true);

  if (opening === 0) return null;
  return (
    <Modal
      // The browser stacks pages in the order in which they were built: the one opened last has to be the newest.
      key={opening}
      ref={(page) => keepPageOut(page, isLeaving || !open)}
      visible={open}
      aria-label={name}
      transparent={animation === "fade"}
      backdropColor={semanticColor("bg", isDark)}
      animationType={animation}
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={() => {
        if (!back.press()) onBack?.();
      }}
      onShow={() => {
        noteChangedView(IN_VIEW_FOR_MS);
        hasShown();
      }}
      onDismiss={() => {
        // Android gives its own windows the way back.
        goBack();
        onGone?.();
      }}
    >
      <GestureHandlerRootView style={{ flex: 1 }}>
        <BackKeyContext value={back.listen}>
          <SheetContext value={place}>
            <GlassCardProvider enabled={false}>
              <PageOpeningContext value={isOpening}>
                {/* A row may have opened it: the buttons on it are none of that row's. */}
                <RowAbout value={null}>
                  <SheetHost>{children}</SheetHost>
                </RowAbout>
              </PageOpeningContext>
              <AppToaster />
            </GlassCardProvider>
          </SheetContext>
        </BackKeyContext>
      </GestureHandlerRootView>
    </Modal>
  );
}
