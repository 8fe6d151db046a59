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
import { keepKeysOut, keepStopsOut } from "@/platform/keyboard-stops";
import { SheetContainer } from "@/platform/sheet-container";
import { cn } from "../cn";
import { useEdgeRoom } from "../edge-room";
import { GlassCardProvider } from "../GlassCardProvider";
import { DiscardQuestion } from "../leaving/DiscardQuestion";
import { createWaysOut, WaysOutContext } from "../leaving/ways-out";
import { PartBoundary } from "../PartBoundary";
import { useReadOn } from "../read-on";
import { useIsStaffSurface } from "../theme/StaffSurface";
import { useInUse } from "../use-in-use";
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
   * Its work isn't done: neither a drag nor a tap beside it nor the back key closes it. Nor does it take changes,
   * which would come too late for that work and be lost.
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

// For who wants no motion. The sheet layer loses track of itself when it is told to move in no time at all.
const AT_ONCE = { duration: 50 };

// A finger that goes up or down moves the sheet, one that goes to the side what lies in it. Made once: a new pair would
// make a new gesture, also in the middle of a drag.
const UP_OR_DOWN = {
  activeOffsetY: [-12, 12],
  failOffsetX: [-12, 12],
} satisfies Partial<BottomSheetModalProps>;

const SIDE = 16;

/** A sheet that rises from the bottom edge. */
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
  const [waysOut] = useState(createWaysOut);
  const { layer, leave, isFalling } = usePresence(open, locked, waysOut, onClose);
  const backdrop = useCallback(
    (props: BottomSheetBackdropProps) => <SheetBackdrop {...props} onPress={leave} />,
    [leave],
  );
  // The owner hears of it only when it has landed. By then somebody may have touched the page, which is in full view.
  const isCovered = useLayer(open && !isFalling);
  const { noteHeading, noteStep, readFromFirst } = useHeadings(open);
  useInUse(open);
  useReadOn(open);

  const [footerStore] = useState(createFooterStore);
  const hasFooter = useSyncExternalStore(footerStore.subscribe, footerStore.hasFooter);
  const [heightOfFooter, setHeightOfFooter] = useState(0);
  const footerHeight = hasFooter ? heightOfFooter : 0;

  // Once it has risen, the sheet layer goes on measuring with the room that it had then.
  const roomAbove = heights.full ? 8 : 24;
  const [risen, setRisen] = useState({ open, roomAbove });
  if (risen.open !== open) setRisen({ open, roomAbove: open ? roomAbove : risen.roomAbove });

  const snapHeight = snapHeightOf(heights);
  const fills = snapHeight !== undefined;
  // The keyboard covers the phone's edge. A sheet as high as its content would move for that, also on its way down.
  const room = useEdgeRoom();
  const edge = fills && !heights.fit && !isCovered ? room : insets.bottom;
  const place: SheetPlace = {
    insideSheet: true,
    insideScreen: false,
    scrollsFieldsAboveKeyboard: fills,
    footerStore,
    noteHeading,
    noteStep,
  };

  const live = useLiveContent(<PartBoundary>{children}</PartBoundary>);
  // On its way down it hears no more taps: an impatient one would save twice.
  const pointerEvents = open && !locked ? "auto" : "none";
  const holdKeys = (element: View | null) => {
    keepKeysOut(element, locked);
    keepStopsOut(element, isCovered || !open);
  };
  const paddingBottom = BELOW_CONTENT + footerHeight + edge;
  const padding = { paddingHorizontal: SIDE, paddingBottom };
  const stillContent = useRef<View>(null);
  const still = (
    <View
      ref={(element) => {
        stillContent.current = element;
        holdKeys(element);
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
      {/* A sheet rises to the height of what it scrolls. The browser doesn't tell when that one's own padding grows. */}
      <View
        ref={holdKeys}
        pointerEvents={pointerEvents}
        collapsable={false}
        aria-hidden={isCovered}
        style={padding}
      >
        {live}
      </View>
    </SheetScroll>
  ) : fills ? (
    still
  ) : (
    <BottomSheetView>{still}</BottomSheetView>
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
        <WaysOutContext value={waysOut}>
          <SheetContext value={place}>
            <GlassCardProvider enabled={false}>
              <SheetFootContext value={{ footerHeight, paddingBottom, content: stillContent }}>
                <StaffSurfaceBoundary isStaff={isStaff} fills={fills}>
                  {content}
                </StaffSurfaceBoundary>
              </SheetFootContext>
              <FooterSlotContext
                value={{
                  store: footerStore,
                  isStaff,
                  pointerEvents,
                  holdKeys,
                  isCovered,
                  edge,
                  onHeight: setHeightOfFooter,
                }}
              >
                {hasFooter ? <BottomSheetFooterContainer footerComponent={SheetFooterSlot} /> : null}
              </FooterSlotContext>
            </GlassCardProvider>
          </SheetContext>
        </WaysOutContext>
      </BottomSheetModal>
      <DiscardQuestion waysOut={waysOut} />
    </>
  );
}
