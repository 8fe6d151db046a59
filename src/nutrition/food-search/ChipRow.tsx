import type { ReactNode } from "react";
import { ScrollView } from "react-native";

/** Chips or pills in one line that scrolls sideways. */
export const ChipRow = ({ children }: { children: ReactNode }) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    keyboardShouldPersistTaps="handled"
    className="grow-0"
    contentContainerClassName="items-center gap-8"
  >
    {children}
  </ScrollView>
);
