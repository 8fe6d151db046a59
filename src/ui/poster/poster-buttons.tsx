import { cn } from "../cn";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
import { useMostLabelLines } from "../room-for-letters";
import { Text } from "../Text";
import { POSTER_BRAND, POSTER_DARK_BUTTON, POSTER_INK, POSTER_LINE, POSTER_MUTED } from "./palette";

const DARK = { backgroundColor: POSTER_DARK_BUTTON, borderWidth: 1, borderColor: POSTER_LINE };
const LOOKS = {
  brand: { backgroundColor: POSTER_BRAND },
  dark: DARK,
  outline: { borderWidth: 1.5, borderColor: POSTER_INK },
};

interface PosterButtonProps {
  label: string;
  iconName?: IconName;
  appearance: keyof typeof LOOKS;
  /** Two of them fill the row: side by side there is no room to spare on a narrow phone. */
  isOneOfTwo?: boolean;
  onPress: () => void;
}

export function PosterButton({
  label,
  iconName,
  appearance,
  isOneOfTwo = false,
  onPress,
}: PosterButtonProps) {
  const mostLines = useMostLabelLines(label);
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      onPress={onPress}
      className={cn(
        "min-h-48 shrink flex-row items-center justify-center gap-8 rounded-full",
        isOneOfTwo ? "grow px-12" : "px-20",
      )}
      style={LOOKS[appearance]}
    >
      {iconName ? <Icon n={iconName} s={18} color={POSTER_INK} /> : null}
      <Text
        variant="button"
        tone="inherit"
        numberOfLines={mostLines}
        className="shrink"
        style={{ color: POSTER_INK }}
      >
        {label}
      </Text>
    </Pressable>
  );
}

interface PosterRoundButtonProps {
  iconName: IconName;
  accessibilityLabel: string;
  onPress: () => void;
}

export const PosterRoundButton = ({ iconName, accessibilityLabel, onPress }: PosterRoundButtonProps) => (
  <Pressable
    pressScale="button"
    accessibilityLabel={accessibilityLabel}
    onPress={onPress}
    className="size-48 items-center justify-center rounded-full"
    style={DARK}
  >
    <Icon n={iconName} s={18} color={POSTER_INK} />
  </Pressable>
);

export const PosterSecondaryLink = ({ label, onPress }: { label: string; onPress: () => void }) => (
  <Pressable pressScale="none" hitSlop={14} accessibilityLabel={label} onPress={onPress}>
    <Text tone="inherit" className="text-12 underline" style={{ color: POSTER_MUTED }}>
      {label}
    </Text>
  </Pressable>
);
