import Animated from "react-native-reanimated";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { Pressable } from "@/ui/Pressable";
import { useSuccessPop } from "@/ui/use-success-pop";

interface SetDoneButtonProps {
  isDone: boolean;
  onToggle: () => void;
  accessibilityLabel: string;
}

// With room for a thumb, up to the lines between the sets.
const TOUCH_AREA = { top: 8, bottom: 8, left: 6, right: 6 };

/** Checks or unchecks a set. */
export function SetDoneButton({ isDone, onToggle, accessibilityLabel }: SetDoneButtonProps) {
  const { popStyle, playSuccess } = useSuccessPop();
  const toggle = () => {
    if (!isDone) playSuccess();
    onToggle();
  };
  return (
    <Pressable
      haptic={isDone}
      accessibilityRole="checkbox"
      accessibilityLabel={accessibilityLabel}
      aria-checked={isDone}
      hitSlop={TOUCH_AREA}
      // The second half of a double tap would uncheck the set again.
      isIrreversible={isDone}
      onPress={toggle}
      className={cn(
        "size-32 items-center justify-center rounded-full",
        isDone ? "bg-success" : "bg-m-action",
      )}
    >
      <Animated.View style={popStyle}>
        <Icon n="ph-check" s={18} className={isDone ? "text-white" : "text-ink-3"} />
      </Animated.View>
    </Pressable>
  );
}
