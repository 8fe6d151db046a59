import { createContext, type RefObject, useContext, useState } from "react";
import type { LayoutChangeEvent, View } from "react-native";
import { placeOnScreen } from "@/platform/place-on-screen";
import { useSheetContext } from "./SheetContext";
import { KEYBOARD_OFFSET } from "./scrollers";

/** Between a sheet's content and what follows: its footer or its end. */
export const BELOW_CONTENT = 12;

export interface SheetFoot {
  /** Of the sheet's footer, as it stands on the keyboard; 0 without one. */
  footerHeight: number;
  /** What the content keeps clear below itself. */
  paddingBottom: number;
  /** Holds the content, unless that scrolls as a whole. */
  content: RefObject<View | null>;
}

/** What a sheet has at its lower edge. */
export const SheetFootContext = createContext<SheetFoot | null>(null);

/**
 * How far above the keyboard a list keeps the cursor: it has to stay clear of whatever stands on the keyboard, too. That
 * is the sheet's footer, which lies over the list's end, and buttons that follow below the list.
 */
export function useBottomOffset(wanted: number) {
  const { insideSheet } = useSheetContext();
  const sheetFoot = useContext(SheetFootContext);
  const foot = insideSheet ? sheetFoot : null;
  const [buttonsHeight, setButtonsHeight] = useState(0);
  const onKeyboard = (foot?.footerHeight ?? 0) + (buttonsHeight > 0 ? buttonsHeight + BELOW_CONTENT : 0);
  return {
    bottomOffset: Math.max(wanted, foot ? onKeyboard + KEYBOARD_OFFSET : 0),
    /** For the list's `onLayout`: it moves or changes its height whenever its buttons do. */
    findButtons: ({ currentTarget }: LayoutChangeEvent) => {
      const content = foot?.content.current;
      if (!content) return;
      placeOnScreen(content, (whole) =>
        placeOnScreen(currentTarget as unknown as View, (list) => {
          const left = whole.y + whole.height - foot.paddingBottom - (list.y + list.height);
          setButtonsHeight(Math.max(0, Math.round(left)));
        }),
      );
    },
  };
}
