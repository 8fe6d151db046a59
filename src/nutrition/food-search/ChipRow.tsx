import type { ReactNode } from "react";
import { ScrollView } from "react-native";

/** Chips or pills in one line that scrolls sideways. */
export const ChipRow = ({ children }: { children: ReactNode }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    // A `ScrollView` clips touches, too: the padding makes room for the chips' `hitSlop`.
    className="-my-8 grow-0"
    contentContainerClassName="items-center gap-8 py-8"
  >
    {children}
  </ScrollView>
);
