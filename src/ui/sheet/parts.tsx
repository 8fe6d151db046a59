import {
  BottomSheetBackdrop,
  type BottomSheetBackdropProps,
  type BottomSheetBackgroundProps,
} from "@gorhom/bottom-sheet";
import { View } from "react-native";
import { KEEP_FIELD_FOCUS } from "@/platform/keyboard/submit-key";
import { Pressable } from "../Pressable";
import { overlayShadow } from "../shadows";
import { useIsDark } from "../theme/ThemeProvider";

interface SheetBackdropProps extends BottomSheetBackdropProps {
  onPress: () => void;
}

/**
 * The backdrop of a sheet. It handles taps itself, because the library's own backdrop closes the sheet at once: on a
 * slow phone it would be closed before the question about unsaved input appears.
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
      // Removes the library's English label, which screen readers would read out. Sheets have a close button.
      accessibilityRole={null}
      accessibilityLabel={null}
    >
      <Pressable
        {...KEEP_FIELD_FOCUS}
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
