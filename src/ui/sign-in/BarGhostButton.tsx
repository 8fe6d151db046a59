import { Button } from "../Button";
import { Icon } from "../Icon";
import { Text } from "../Text";

interface BarGhostButtonProps {
  onPress?: () => void;
  disabled?: boolean;
  /** If truthy, a back arrow is shown before the label. */
  startIcon?: unknown;
  children?: string;
}

/** The secondary button of the brand bar. */
export function BarGhostButton({ onPress, disabled, startIcon, children }: BarGhostButtonProps) {
  return (
    <Button
      color="inherit"
      disabled={disabled}
      onPress={onPress}
      startIcon={
        startIcon ? <Icon glyph="ArrowBack" s={22} mirrorInRtl className="text-m-on-primary" /> : null
      }
      accessibilityLabel={children}
      className="min-h-44 shrink px-12"
    >
      {/* Beside a long button it takes more lines. */}
      <Text variant="button" tone="inherit" className="shrink text-m-on-primary">
        {children}
      </Text>
    </Button>
  );
}
