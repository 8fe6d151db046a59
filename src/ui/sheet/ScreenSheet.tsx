import { type ReactNode, useContext, useEffect, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { nextFrame } from "@/platform/next-frame";
import { useBackKey } from "../back-key";
import { DiscardQuestion } from "../leaving/DiscardQuestion";
import { createWaysOut, WaysOutContext } from "../leaving/ways-out";
import { NativePage } from "../NativePage";
import { FailedPart, PartBoundary } from "../PartBoundary";
import { PageOpeningContext } from "../page-opening";
import { useHeadings } from "./first-heading";
import type { SheetPlace } from "./SheetContext";

export interface ScreenSheetProps {
  open: boolean;
  /** Leads out, also of a page that can't be drawn. A page that asks something first does so by `useBackKey`. */
  onClose: () => void;
  locked?: boolean;
  children?: ReactNode;
}

const PLACE: SheetPlace = { insideSheet: false, insideScreen: true, scrollsFieldsAboveKeyboard: true };

/** Stands on the page, which says when it has opened. */
function ReadFromStart({ start }: { start: () => void }) {
  const isOpening = useContext(PageOpeningContext);
  useEffect(() => {
    // The browser notes first what had the focus until now.
    if (!isOpening) void nextFrame().then(start);
  }, [isOpening, start]);
  return null;
}

interface UndrawnPageProps {
  onRetry: () => void;
  onClose: () => void;
}

/** Whatever the page would have asked or waited for has gone with it: it holds nobody. */
function UndrawnPage({ onRetry, onClose }: UndrawnPageProps) {
  useBackKey(true, () => {
    onClose();
    return true;
  });
  return <FailedPart onRetry={onRetry} onClose={onClose} />;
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

/** A sheet that takes the whole screen. */
export function ScreenSheet({ open, onClose, locked, children }: ScreenSheetProps) {
  const insets = useSafeAreaInsets();
  const { noteHeading, noteStep, readFromFirst } = useHeadings(open);
  const [waysOut] = useState(createWaysOut);
  return (
    <NativePage
      open={useLingering(open)}
      isLeaving={!open}
      animation="slide"
      onBack={open && !locked ? () => waysOut.leave(onClose) : undefined}
      place={{ ...PLACE, noteHeading, noteStep }}
    >
      <ReadFromStart start={readFromFirst} />
      <View
        // On its way out it hears no more taps: an impatient one would save twice.
        pointerEvents={open ? "auto" : "none"}
        className="flex-1 bg-m-bg px-16"
        style={{ paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 }}
      >
        <WaysOutContext value={waysOut}>
          <PartBoundary failed={(tryAgain) => <UndrawnPage onRetry={tryAgain} onClose={onClose} />}>
            {children}
          </PartBoundary>
        </WaysOutContext>
      </View>
      <DiscardQuestion waysOut={waysOut} />
    </NativePage>
  );
}
