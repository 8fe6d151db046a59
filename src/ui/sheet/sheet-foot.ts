import { createContext, type RefObject, useContext, useState } from "react";
import type { LayoutChangeEvent, View } from "react-native";
import { placeOnScreen } from "@/platform/screen/place-on-screen";
import { useSheetContext } from "./SheetContext";
import { KEYBOARD_OFFSET } from "./scrollers";

/** Between a sheet's content and what follows: its footer or its end. */
export const BELOW_CONTENT = 12;

export interface SheetFoot {
  /** The height of the sheet's footer without the bottom inset; 0 without a footer. */
  footerHeight: number;
  paddingBottom: number;
  /** The view around the content; null if the sheet scrolls as a whole. */
  content: RefObject<View | null>;
}

/** What a sheet has at its lower edge. */
export const SheetFootContext = createContext<SheetFoot | null>(null);

/**
 * The distance that a list keeps between cursor and keyboard. It includes what stands on the keyboard: the sheet's
 * footer, which covers the end of the list, and buttons below the list.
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
