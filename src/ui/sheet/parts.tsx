import {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
} from "@gorhom/bottom-sheet";
import type { ComponentProps } from "react";
import { View } from "react-native";
import { overlayShadow } from "../shadows";
import { useIsDark } from "../theme/ThemeProvider";

/** Darkens the app behind a sheet; a tap on it closes the sheet. */
export function SheetBackdrop(props: ComponentProps<typeof BottomSheetBackdrop>) {
  return (
    <BottomSheetBackdrop
      pressBehavior="close"
      {...props}
      appearsOnIndex={0}
      disappearsOnIndex={-1}
      opacity={0.42}
      accessible={false}
      // The package names it in English, and a screen reader would read that out. Sheets have a button to close them.
      accessibilityRole={null}
      accessibilityLabel={null}
    />
  );
}

/** The same behind a sheet that mustn't be closed. */
export function LockedBackdrop(props: BottomSheetBackdropProps) {
  return <SheetBackdrop {...props} pressBehavior="none" />;
}

export function SheetBackground({ style }: BottomSheetBackgroundProps) {
  const isDark = useIsDark();
  return (
    <View pointerEvents="none" className="rounded-t-20 bg-surface" style={[style, overlayShadow(isDark)]} />
  );
}

export function SheetHandle() {
  return (
    <View className="items-center pt-10 pb-8">
      <View className="h-4 w-36 rounded-full bg-border" />
    </View>
  );
}
