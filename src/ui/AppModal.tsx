import { type ReactNode, useContext, useState } from "react";
import { Modal } from "react-native";
import { GestureHandlerRootView } from "react-native-gesture-handler";
import { setPageInert } from "@/platform/accessibility/inert";
import { createBackStack } from "@/platform/back-stack";
import { useWindowOpening } from "@/platform/keyboard/keyboard";
import { IN_VIEW_FOR_MS } from "@/platform/screen/window-shown";
import { BackKeyContext } from "./back-key";
import { GlassCardProvider } from "./GlassCardProvider";
import { AppToaster } from "./notices/AppToaster";
import { PageOpeningContext } from "./page-opening";
import { PageShownContext } from "./page-shown";
import { useFocusReturn } from "./restore-focus";
import { RowName } from "./row-name";
import { SheetContext, type SheetPlace } from "./sheet/SheetContext";
import { SheetHost, useLayer } from "./sheet/SheetHost";
import { useIsDark } from "./theme/ThemeProvider";
import { semanticColor } from "./theme/tokens";
import { useBlockRestart } from "./use-block-restart";
import { useRetainedValue } from "./use-retained-value";
import { noteViewChange } from "./use-tap-guard";

export interface AppModalProps {
  open: boolean;
  /** The page is closing: still visible for a moment, but no longer interactive. */
  isLeaving?: boolean;
  /** The page's name for screen readers. */
  name?: string;
  /** "fade" lets the app show through, "slide" covers it. */
  animation: "fade" | "slide";
  /** Called for a back press that nothing on the page has handled. */
  onBack?: () => void;
  /** Called when the page has disappeared; not on Android. */
  onGone?: () => void;
  place?: SheetPlace;
  children: ReactNode;
}

const ON_A_PAGE: SheetPlace = { insideSheet: false, insideScreen: false };

/**
 * A native modal over the whole app. Nothing of the app can be drawn above it, so it has its own hosts for gestures,
 * sheets and notices, and offers the back key to its sheets first.
 */
export function AppModal({
  open: isWanted,
  isLeaving = false,
  name,
  animation,
  onBack,
  onGone,
  place = ON_A_PAGE,
  children,
}: AppModalProps) {
  const open = useContext(PageShownContext) && isWanted;
  const [back] = useState(createBackStack);
  const { opening } = useRetainedValue(open);
  const { isOpening, hasShown } = useWindowOpening(opening);
  const isDark = useIsDark();
  const goBack = useFocusReturn(open);
  useBlockRestart(open);
  useLayer(open, true);

  if (opening === 0) return null;
  return (
    <Modal
      // Remounted for each opening: browsers stack modals in the order in which they were mounted.
      key={opening}
      ref={(page) => setPageInert(page, isLeaving || !open)}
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
        noteViewChange(IN_VIEW_FOR_MS);
        hasShown();
      }}
      onDismiss={() => {
        // Not called on Android, which restores the screen reader's focus by itself.
        goBack();
        onGone?.();
      }}
    >
      <GestureHandlerRootView style={{ flex: 1 }}>
        <BackKeyContext value={back.listen}>
          <SheetContext value={place}>
            <GlassCardProvider enabled={false}>
              <PageOpeningContext value={isOpening}>
                {/* The page may have been opened from a row, whose name doesn't belong to the buttons here. */}
                <RowName value={null}>
                  <SheetHost>{children}</SheetHost>
                </RowName>
              </PageOpeningContext>
              <AppToaster />
            </GlassCardProvider>
          </SheetContext>
        </BackKeyContext>
      </GestureHandlerRootView>
    </Modal>
  );
}
