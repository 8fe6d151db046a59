import { BottomSheetFooter, type BottomSheetFooterProps } from "@gorhom/bottom-sheet";
import { createContext, type RefCallback, useContext, useSyncExternalStore } from "react";
import { View } from "react-native";
import type { FooterStore } from "./SheetContext";
import { StaffSurfaceBoundary } from "./StaffSurfaceBoundary";

export interface FooterSlot {
  store: FooterStore;
  isStaff: boolean;
  pointerEvents: "auto" | "none";
  /** A `ref` that ends typing while the sheet is locked, and leaves the tab order while it is covered or closing. */
  blockInput: RefCallback<View>;
  isCovered: boolean;
  /** The distance from the phone's lower edge. */
  edge: number;
  /** Called with the height without `edge`. */
  onHeight: (height: number) => void;
}

export const FooterSlotContext = createContext<FooterSlot | null>(null);

function Footer({ store, isStaff, pointerEvents, blockInput, isCovered, edge, onHeight }: FooterSlot) {
  const footer = useSyncExternalStore(store.subscribe, store.getFooter);
  return (
    <StaffSurfaceBoundary isStaff={isStaff} fills={false}>
      <View
        ref={blockInput}
        pointerEvents={pointerEvents}
        collapsable={false}
        aria-hidden={isCovered}
        className="border-border border-t bg-surface px-16 pt-10"
        style={{ paddingBottom: edge + 10 }}
        onLayout={({ nativeEvent }) => onHeight(Math.round(nativeEvent.layout.height - edge))}
      >
        {footer}
      </View>
    </StaffSurfaceBoundary>
  );
}

/** Renders the content's footer at the sheet's bottom edge, and is all that rerenders when the footer changes. */
export function SheetFooterSlot(props: BottomSheetFooterProps) {
  const slot = useContext(FooterSlotContext);
  return <BottomSheetFooter {...props}>{slot ? <Footer {...slot} /> : null}</BottomSheetFooter>;
}
