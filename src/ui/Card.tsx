import { StyleSheet, View, type ViewProps } from "react-native";
import { GlassMaterial } from "@/platform/screen/glass-material";
import { cn, defaultRadius } from "./cn";
import { useIsGlassCard } from "./GlassCardProvider";
import { Pressable, type PressableProps } from "./Pressable";
import { CARD_RADIUS } from "./theme/palettes";
import { useIsDark } from "./theme/ThemeProvider";

export interface CardProps extends ViewProps {
  onPress?: PressableProps["onPress"];
}

const PLAIN = "overflow-hidden border border-border bg-surface";
const GLASS = "overflow-hidden border border-ink/10 dark:border-ink/15";

function GlassLayer({ interactive }: { interactive: boolean }) {
  const isDark = useIsDark();
  if (!GlassMaterial) return null;
  return (
    <GlassMaterial
      effect="clear"
      colorScheme={isDark ? "dark" : "light"}
      interactive={interactive}
      pointerEvents="none"
      style={[StyleSheet.absoluteFill, { borderRadius: CARD_RADIUS }]}
    />
  );
}

/** The surface that most content lies on. With `onPress` all of it is one button. */
export function Card({ onPress, className, children, ...rest }: CardProps) {
  const isGlass = useIsGlassCard();
  const look = cn(defaultRadius("rounded-card", className), isGlass ? GLASS : PLAIN, className);
  const content = (
    <>
      {isGlass ? <GlassLayer interactive={Boolean(onPress)} /> : null}
      {children}
    </>
  );
  return onPress ? (
    <Pressable {...rest} onPress={onPress} className={look}>
      {content}
    </Pressable>
  ) : (
    <View {...rest} className={look}>
      {content}
    </View>
  );
}
