import {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
} from "@gorhom/bottom-sheet";
import { View } from "react-native";
import { LEAVES_FOCUS } from "@/platform/submit-key";
import { Pressable } from "../Pressable";
import { overlayShadow } from "../shadows";
import { useIsDark } from "../theme/ThemeProvider";

interface SheetBackdropProps extends BottomSheetBackdropProps {
  onPress: () => void;
}

/**
 * Darkens the app behind a sheet. It hears the tap beside it itself: the package's own backdrop lets the sheet fall at
 * once, and on a slow phone that has landed before anybody could be asked.
 */
export function SheetBackdrop({ onPress, ...props }: SheetBackdropProps) {
  return (
    <BottomSheetBackdrop
      {...props}
      pressBehavior="none"
      appearsOnIndex={0}
      disappearsOnIndex={-1}
      opacity={0.42}
      accessible={false}
      // The package names it in English, and a screen reader would read that out. Sheets have a button to close them.
      accessibilityRole={null}
      accessibilityLabel={null}
    >
      <Pressable
        {...LEAVES_FOCUS}
        feedback="none"
        accessible={false}
        testID="sheet backdrop"
        className="absolute inset-0"
        onPress={onPress}
      />
    </BottomSheetBackdrop>
  );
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
