import { type ReactNode, useId, useLayoutEffect } from "react";
import { View } from "react-native";
import { useSheetContext } from "./SheetContext";

/** Pins its children to the bottom of the sheet. On a page they are rendered in place. */
export function SheetFooter({ children }: { children: ReactNode }) {
  const { footerStore } = useSheetContext();
  const owner = useId();
  useLayoutEffect(() => footerStore?.setFooter(children, owner), [footerStore, children, owner]);
  useLayoutEffect(() => () => footerStore?.setFooter(null, owner), [footerStore, owner]);
  return footerStore ? null : <View className="pt-12">{children}</View>;
}
