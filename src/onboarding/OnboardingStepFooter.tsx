import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";

interface OnboardingStepFooterProps {
  label: string;
  onPress: () => void;
  disabled?: boolean;
  arrow?: boolean;
  /** The question has a preselected answer, so a tap counts only once the page can have been read. */
  isIrreversible?: boolean;
}

/** The button to the next page. */
export function OnboardingStepFooter({
  label,
  onPress,
  disabled = false,
  arrow = true,
  isIrreversible,
}: OnboardingStepFooterProps) {
  const insets = useSafeAreaInsets();
  return (
    <View className="items-center px-24 pt-12" style={{ paddingBottom: insets.bottom + 16 }}>
      <Button
        variant="contained"
        size="large"
        isIrreversible={isIrreversible}
        disabled={disabled}
        onPress={onPress}
        endIcon={arrow && <Icon glyph="ArrowForward" s={22} mirrorInRtl />}
        className="min-h-56 w-full max-w-448 rounded-full"
        labelClassName="font-extrabold"
      >
        {label}
      </Button>
    </View>
  );
}
