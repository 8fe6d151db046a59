import {
  type BottomSheetBackdropProps,
  BottomSheetFooterContainer,
  BottomSheetModal,
  type BottomSheetModalProps,
  BottomSheetView,
  useBottomSheetSpringConfigs,
} from "@gorhom/bottom-sheet";
import { type ReactNode, useCallback, useRef, useState, useSyncExternalStore } from "react";
import { View } from "react-native";
import { ReduceMotion, useReducedMotion } from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { blockTyping, setInert } from "@/platform/accessibility/inert";
import { SheetContainer } from "@/platform/screen/sheet-container";
import { useBottomInset } from "../bottom-inset";
import { cn } from "../cn";
import { ErrorBoundary } from "../ErrorBoundary";
import { GlassCardProvider } from "../GlassCardProvider";
import { DiscardQuestion } from "../leaving/DiscardQuestion";
import { createLeaveGuard, LeaveGuardContext } from "../leaving/leave-guard";
import { useRestoreFocus } from "../restore-focus";
import { useIsStaffSurface } from "../theme/StaffSurface";
import { useBlockRestart } from "../use-block-restart";
import { useHeadings } from "./first-heading";
import { createFooterStore } from "./footer-store";
import { useLiveContent } from "./live-content";
import { SheetBackdrop, SheetBackground, SheetHandle } from "./parts";
import { SheetContext, type SheetPlace } from "./SheetContext";
import { FooterSlotContext, SheetFooterSlot } from "./SheetFooterSlot";
import { useLayer } from "./SheetHost";
import { SheetScroll } from "./SheetScroll";
import { StaffSurfaceBoundary } from "./StaffSurfaceBoundary";
import { BELOW_CONTENT, SheetFootContext } from "./sheet-foot";
import { type SheetHeightProps, snapHeightOf } from "./sheet-height";
import { usePresence } from "./use-presence";

export interface RisingSheetProps extends SheetHeightProps {
  open: boolean;
  onClose?: () => void;
  /**
   * The sheet is working: dragging, a tap outside and the back key don't close it, and it takes no edits, which would
   * come too late and be lost.
   */
  locked?: boolean;
  scrollable?: boolean;
  contentClassName?: string;
  children?: ReactNode;
}

const SPRING = {
  damping: 30,
  stiffness: 320,
  mass: 0.9,
  overshootClamping: false,
  restDisplacementThreshold: 0.1,
  restSpeedThreshold: 0.1,
};

// For reduced motion. With a duration of 0, the sheet library would lose track of its state.
const AT_ONCE = { duration: 50 };

// Vertical drags move the sheet, horizontal ones belong to its content. A constant, because new arrays would create a
// new gesture, even during a drag.
const UP_OR_DOWN = {
  activeOffsetY: [-12, 12],
  failOffsetX: [-12, 12],
} satisfies Partial<BottomSheetModalProps>;

const SIDE = 16;

/** A bottom sheet. */
export function RisingSheet({
  open,
  onClose,
  locked = false,
  scrollable = true,
  contentClassName,
  children,
  ...heights
}: RisingSheetProps) {
  const insets = useSafeAreaInsets();
  const isStaff = useIsStaffSurface();
  const spring = useBottomSheetSpringConfigs(SPRING);
  const isMotionReduced = useReducedMotion();
  const [leaveGuard] = useState(createLeaveGuard);
  const { layer, leave, isFalling } = usePresence(open, locked, leaveGuard, onClose);
  const backdrop = useCallback(
    (props: BottomSheetBackdropProps) => <SheetBackdrop {...props} onPress={leave} />,
    [leave],
  );
  // A closing sheet no longer covers the page: that is in full view, and may be touched before the owner gets
  // `onClose`.
  const isCovered = useLayer(open && !isFalling);
  const { noteHeading, noteStep, readFromFirst } = useHeadings(open);
  useBlockRestart(open);
  useRestoreFocus(open);

  const [footerStore] = useState(createFooterStore);
  const hasFooter = useSyncExternalStore(footerStore.subscribe, footerStore.hasFooter);
  const [heightOfFooter, setHeightOfFooter] = useState(0);
  const footerHeight = hasFooter ? heightOfFooter : 0;

  // Frozen at the opening, because the sheet library goes on measuring with the inset that it had then.
  const roomAbove = heights.full ? 8 : 24;
  const [risen, setRisen] = useState({ open, roomAbove });
  if (risen.open !== open) setRisen({ open, roomAbove: open ? roomAbove : risen.roomAbove });

  const snapHeight = snapHeightOf(heights);
  const fills = snapHeight !== undefined;
  // An open keyboard covers the bottom inset. A sheet as high as its content keeps the inset all the same: otherwise it
  // would change its height, even while closing.
  const room = useBottomInset();
  const edge = fills && !heights.fit && !isCovered ? room : insets.bottom;
  const place: SheetPlace = {
    insideSheet: true,
    insideScreen: false,
    isOpen: open,
    isLocked: locked || isCovered,
    scrollsFieldsAboveKeyboard: fills,
    footerStore,
    noteHeading,
    noteStep,
  };

  const live = useLiveContent(<ErrorBoundary>{children}</ErrorBoundary>);
  // Ignores taps while closing: an impatient one would save twice.
  const pointerEvents = open && !locked ? "auto" : "none";
  const blockInput = (element: View | null) => {
    blockTyping(element, locked);
    setInert(element, isCovered || !open);
  };
  const paddingBottom = BELOW_CONTENT + footerHeight + edge;
  const padding = { paddingHorizontal: SIDE, paddingBottom };
  const unscrolledView = useRef<View>(null);
  const unscrolledContent = (
    <View
      ref={(element) => {
        unscrolledView.current = element;
        blockInput(element);
      }}
      pointerEvents={pointerEvents}
      collapsable={false}
      aria-hidden={isCovered}
      className={cn(fills && "flex-1", contentClassName)}
      style={padding}
    >
      {live}
    </View>
  );
  const content = scrollable ? (
    <SheetScroll className={fills ? "flex-1" : ""}>
      {/* Not the scroller's own padding: browsers don't report when that grows, and the sheet has to grow with it. */}
      <View
        ref={blockInput}
        pointerEvents={pointerEvents}
        collapsable={false}
        aria-hidden={isCovered}
        style={padding}
      >
        {live}
      </View>
    </SheetScroll>
  ) : fills ? (
    unscrolledContent
  ) : (
    <BottomSheetView>{unscrolledContent}</BottomSheetView>
  );

  return (
    <>
      <BottomSheetModal
        {...layer}
        {...UP_OR_DOWN}
        onChange={(index) => {
          layer.onChange(index);
          if (index >= 0) readFromFirst();
        }}
        snapPoints={snapHeight === undefined ? undefined : [snapHeight]}
        enableDynamicSizing={!fills || heights.fit === true}
        topInset={insets.top + risen.roomAbove}
        animationConfigs={isMotionReduced ? AT_ONCE : spring}
        overrideReduceMotion={ReduceMotion.Never}
        stackBehavior="push"
        keyboardBehavior="interactive"
        keyboardBlurBehavior="restore"
        android_keyboardInputMode="adjustPan"
        enablePanDownToClose={!locked}
        containerComponent={SheetContainer}
        accessible={false}
        // See `SheetBackdrop`.
        accessibilityRole={null}
        accessibilityLabel={null}
        backdropComponent={backdrop}
        backgroundComponent={SheetBackground}
        handleComponent={SheetHandle}
      >
        <LeaveGuardContext value={leaveGuard}>
          <SheetContext value={place}>
            <GlassCardProvider enabled={false}>
              <SheetFootContext value={{ footerHeight, paddingBottom, content: unscrolledView }}>
                <StaffSurfaceBoundary isStaff={isStaff} fills={fills}>
                  {content}
                </StaffSurfaceBoundary>
              </SheetFootContext>
              <FooterSlotContext
                value={{
                  store: footerStore,
                  isStaff,
                  pointerEvents,
                  blockInput,
                  isCovered,
                  edge,
                  onHeight: setHeightOfFooter,
                }}
              >
                {hasFooter ? <BottomSheetFooterContainer footerComponent={SheetFooterSlot} /> : null}
              </FooterSlotContext>
            </GlassCardProvider>
          </SheetContext>
        </LeaveGuardContext>
      </BottomSheetModal>
      <DiscardQuestion leaveGuard={leaveGuard} />
    </>
  );
}
