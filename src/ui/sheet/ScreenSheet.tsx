import { type ReactNode, useContext, useEffect, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { nextFrame } from "@/platform/screen/next-frame";
import { AppModal } from "../AppModal";
import { useBackKey } from "../back-key";
import { ErrorBoundary, ErrorFallback } from "../ErrorBoundary";
import { DiscardQuestion } from "../leaving/DiscardQuestion";
import { createLeaveGuard, LeaveGuardContext } from "../leaving/leave-guard";
import { PageOpeningContext } from "../page-opening";
import { useHeadings } from "./first-heading";
import type { SheetPlace } from "./SheetContext";

export interface ScreenSheetProps {
  open: boolean;
  /** Closes the page, even one that failed to render. A page that has to ask first uses `useBackKey`. */
  onClose: () => void;
  locked?: boolean;
  children?: ReactNode;
}

const PLACE: SheetPlace = { insideSheet: false, insideScreen: true, scrollsFieldsAboveKeyboard: true };

/** Moves the screen reader to the start of the page. Only the page's content can tell when it has opened. */
function ReadFromStart({ start }: { start: () => void }) {
  const isOpening = useContext(PageOpeningContext);
  useEffect(() => {
    // A frame later, because the browser first notes what had the focus until now.
    if (!isOpening) void nextFrame().then(start);
  }, [isOpening, start]);
  return null;
}

interface UndrawnPageProps {
  onRetry: () => void;
  onClose: () => void;
}

/**
 * The fallback of a page that failed to render. Nothing is left to ask or wait for, so the back key closes it at once.
 */
function UndrawnPage({ onRetry, onClose }: UndrawnPageProps) {
  useBackKey(true, () => {
    onClose();
    return true;
  });
  return <ErrorFallback onRetry={onRetry} onClose={onClose} />;
}

const STAYS_FOR = 350;

/** True a little longer than `open`, so that what closes along with the page can still be seen to close. */
function useLingering(open: boolean): boolean {
  const [isShown, setIsShown] = useState(open);
  useEffect(() => {
    if (open) {
      setIsShown(true);
      return;
    }
    const hide = setTimeout(() => setIsShown(false), STAYS_FOR);
    return () => clearTimeout(hide);
  }, [open]);
  return open || isShown;
}

/** A full-screen sheet. */
export function ScreenSheet({ open, onClose, locked, children }: ScreenSheetProps) {
  const insets = useSafeAreaInsets();
  const { noteHeading, noteStep, readFromFirst } = useHeadings(open);
  const [leaveGuard] = useState(createLeaveGuard);
  return (
    <AppModal
      open={useLingering(open)}
      isLeaving={!open}
      animation="slide"
      onBack={open && !locked ? () => leaveGuard.leave(onClose) : undefined}
      place={{ ...PLACE, isOpen: open, isLocked: locked, noteHeading, noteStep }}
    >
      <ReadFromStart start={readFromFirst} />
      <View
        // Ignores taps while closing: an impatient one would save twice.
        pointerEvents={open ? "auto" : "none"}
        className="flex-1 bg-m-bg px-16"
        style={{ paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 }}
      >
        <LeaveGuardContext value={leaveGuard}>
          <ErrorBoundary fallback={(tryAgain) => <UndrawnPage onRetry={tryAgain} onClose={onClose} />}>
            {children}
          </ErrorBoundary>
        </LeaveGuardContext>
      </View>
      <DiscardQuestion leaveGuard={leaveGuard} />
    </AppModal>
  );
}
