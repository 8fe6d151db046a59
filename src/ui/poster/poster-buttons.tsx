import { View } from "react-native";
import { CircularProgress } from "../CircularProgress";
import { cn } from "../cn";
import { useHasLargeFont, useMaxLabelLines } from "../font-scaling";
import { Icon } from "../Icon";
import type { IconName } from "../icon-names";
import { Pressable } from "../Pressable";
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
  /** One of two buttons that share the row: a narrow phone has no room to spare beside them. */
  isOneOfTwo?: boolean;
  loading?: boolean;
  onPress: () => void;
}

export function PosterButton({
  label,
  iconName,
  appearance,
  isOneOfTwo = false,
  loading = false,
  onPress,
}: PosterButtonProps) {
  const mostLines = useMaxLabelLines(label);
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      accessibilityState={{ disabled: loading, busy: loading }}
      disabled={loading}
      onPress={onPress}
      className={cn(
        "min-h-48 shrink flex-row items-center justify-center gap-8 rounded-full opacity-100",
        isOneOfTwo ? "grow px-12" : "px-20",
      )}
      style={LOOKS[appearance]}
    >
      {iconName ? (
        <Icon n={iconName} s={18} color={POSTER_INK} className={loading ? "opacity-0" : ""} />
      ) : null}
      <Text
        variant="button"
        tone="inherit"
        numberOfLines={mostLines}
        className={cn("shrink", loading && "opacity-0")}
        style={{ color: POSTER_INK }}
      >
        {label}
      </Text>
      {loading ? (
        <View pointerEvents="none" className="absolute inset-0 items-center justify-center">
          <CircularProgress color={POSTER_INK} />
        </View>
      ) : null}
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

/** Beside a button it takes the room that is left, in two lines if need be: the button is what people come for. */
export function PosterSecondaryLink({ label, onPress }: { label: string; onPress: () => void }) {
  // With a large system font it moves below the button.
  const isBeside = !useHasLargeFont();
  return (
    <View className={cn("items-start", isBeside && "flex-1")}>
      <Pressable pressScale="none" hitSlop={14} accessibilityLabel={label} onPress={onPress}>
        <Text tone="inherit" className="text-12 underline" style={{ color: POSTER_MUTED }}>
          {label}
        </Text>
      </Pressable>
    </View>
  );
}
