import { createContext, type ReactNode, type RefCallback, useContext } from "react";
import type { HostInstance } from "react-native";

/** The footer that a sheet's content asks for, drawn by the sheet itself. */
export interface FooterStore {
  getFooter: () => ReactNode;
  hasFooter: () => boolean;
  /** Each owner has one footer; the one set last shows. An empty `footer` removes the owner's. */
  setFooter: (footer: ReactNode, owner?: string) => void;
  subscribe: (listener: () => void) => () => void;
}

export interface SheetPlace {
  readonly insideSheet: boolean;
  readonly insideScreen: boolean;
  /** False while the sheet closes. */
  readonly isOpen?: boolean;
  /** True while the sheet is working or another one covers it. */
  readonly isLocked?: boolean;
  readonly scrollsFieldsAboveKeyboard?: boolean;
  readonly footerStore?: FooterStore;
  /** The `ref` of every heading: the screen reader starts at the first one once the sheet has opened. */
  readonly noteHeading?: RefCallback<HostInstance>;
  /** Called when a step replaces another one: the screen reader starts again at the first heading. */
  readonly noteStep?: () => void;
}

/** The place of a component: on a page, in a bottom sheet or in a full-screen one. */
export const SheetContext = createContext<SheetPlace>({ insideSheet: false, insideScreen: false });

export const useSheetContext = (): SheetPlace => useContext(SheetContext);
