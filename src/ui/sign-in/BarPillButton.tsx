import { Button } from "../Button";
import { cn } from "../cn";
import { useHasLargeFont } from "../font-scaling";
import { Icon } from "../Icon";

interface BarPillButtonProps {
  onPress?: () => void;
  disabled?: boolean;
  testID?: string;
  children?: string;
}

/** The primary button of the brand bar. */
export function BarPillButton({ onPress, disabled = false, testID, children }: BarPillButtonProps) {
  // With a large system font it would leave no room for the back button, and overflow the bar.
  const shrinks = useHasLargeFont();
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
