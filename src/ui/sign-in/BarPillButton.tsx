import { Button } from "../Button";
import { cn } from "../cn";
import { Icon } from "../Icon";
import { useHasLargeLetters } from "../room-for-letters";

interface BarPillButtonProps {
  onPress?: () => void;
  disabled?: boolean;
  testID?: string;
  children?: string;
}

/** The button of the brand bar that leads onwards. */
export function BarPillButton({ onPress, disabled = false, testID, children }: BarPillButtonProps) {
  // With large letters it would leave the way back no room, and run out of the bar.
  const shrinks = useHasLargeLetters();
  return (
    <Button
      variant="contained"
      color="inherit"
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      endIcon={<Icon glyph="ArrowForward" s={22} mirrorInRtl className="text-m-text" />}
      className={cn("min-h-48 rounded-full bg-m-paper px-24", shrinks && "shrink", disabled && "opacity-45")}
      labelClassName="text-m-text"
    >
      {children}
    </Button>
  );
}
