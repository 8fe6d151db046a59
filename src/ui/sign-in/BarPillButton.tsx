import { Button } from "../Button";
import { cn } from "../cn";
import { Icon } from "../Icon";

interface BarPillButtonProps {
  onPress?: () => void;
  disabled?: boolean;
  testID?: string;
  children?: string;
}

/** The primary button of the brand bar. */
export function BarPillButton({ onPress, disabled = false, testID, children }: BarPillButtonProps) {
  return (
    <Button
      variant="contained"
      color="inherit"
      disabled={disabled}
      onPress={onPress}
      testID={testID}
      endIcon={<Icon glyph="ArrowForward" s={22} mirrorInRtl className="text-m-text" />}
      className={cn("ms-auto min-h-48 rounded-full bg-m-paper px-24", disabled && "opacity-45")}
      labelClassName="text-m-text"
    >
      {children}
    </Button>
  );
}
