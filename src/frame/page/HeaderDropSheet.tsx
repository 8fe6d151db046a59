import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Modal, StyleSheet, useWindowDimensions, View } from "react-native";
import Animated, {
  Easing,
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from "react-native-reanimated";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { withUniwind } from "uniwind";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import type { Place } from "@/platform/screen/place-on-screen";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { haptics } from "@/ui/haptics";
import { IconButton } from "@/ui/IconButton";
import type { MenuItem } from "@/ui/menu/menu-item";
import { Scrim } from "@/ui/Scrim";
import { SHADOWS } from "@/ui/shadows";
import { useLayer } from "@/ui/sheet/SheetHost";
import { useBlockRestart } from "@/ui/use-block-restart";
import { DropRow } from "./DropRow";
import { CARD_MARGIN, dropGeometry } from "./drop-geometry";

const OPEN = { duration: 420, easing: Easing.bezier(0.22, 1, 0.36, 1) };
const CLOSE = { duration: 220, easing: Easing.bezier(0.4, 0, 0.7, 0.2) };
const GONE_AFTER_MS = CLOSE.duration + 30;
const START_SCALE = 0.08;

const Card = withUniwind(Animated.View);

export interface HeaderDropSheetProps {
  open: boolean;
  /** Asks the owner to close the menu, but not to unmount it: the chosen item runs when the card has gone. */
  onClose: () => void;
  /** Shown beside the avatar. */
  header: ReactNode;
  items: readonly MenuItem[];
  /** The avatar that the card grows out of. */
  anchor?: Place | null;
  closeLabel: string;
}

/** A menu that grows out of an avatar, which becomes its close button. */
export function HeaderDropSheet(props: HeaderDropSheetProps) {
  const { open } = props;
  const [isMounted, setIsMounted] = useState(open);
  if (open && !isMounted) setIsMounted(true);
  useBlockRestart(open);
  useLayer(open, true);
  return isMounted ? <DropLayer {...props} onGone={() => setIsMounted(false)} /> : null;
}

const keyOf = ({ value, label }: MenuItem) => (typeof value === "string" ? value : label);

function DropLayer({
  open,
  onClose,
  header,
  items,
  anchor,
  closeLabel,
  onGone,
}: HeaderDropSheetProps & { onGone: () => void }) {
  const { width: windowWidth } = useWindowDimensions();
  const { top: topInset } = useSafeAreaInsets();
  const isReduced = useReducedMotion();
  const progress = useSharedValue(0);
  const chosen = useRef<MenuItem["onPress"]>(undefined);
  const place = dropGeometry({ anchor, windowWidth, topInset, isRtl: isRtlLayout });

  const leave = useEffectEvent(() => {
    onGone();
    chosen.current?.();
  });
  useEffect(() => {
    if (open) {
      chosen.current = undefined;
      haptics.selection();
      progress.set(isReduced ? 1 : withTiming(1, OPEN));
      return;
    }
    progress.set(isReduced ? 0 : withTiming(0, CLOSE));
    const timer = setTimeout(() => leave(), isReduced ? 0 : GONE_AFTER_MS);
    return () => clearTimeout(timer);
  }, [open, isReduced, progress]);

  const choose = ({ onPress }: MenuItem) => {
    chosen.current = onPress;
    onClose();
  };

  const scrim = useAnimatedStyle(() => ({ opacity: Math.min(1, Math.max(0, progress.get())) }));
  const card = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: interpolate(p, [0, 0.2], [0, 1], Extrapolation.CLAMP),
      borderRadius: 200 - 176 * p,
      transform: [{ scale: START_SCALE + (1 - START_SCALE) * p }],
    };
  });
  const closeButton = useAnimatedStyle(() => {
    const p = progress.get();
    return {
      opacity: interpolate(p, [0.1, 0.6], [0, 1], Extrapolation.CLAMP),
      transform: [{ rotate: `${-90 * (1 - p)}deg` }, { scale: 0.6 + 0.4 * p }],
    };
  });

  const { avatar, origin } = place;
  const { isLeading, ...band } = place.header;
  return (
    <Modal
      visible
      transparent
      animationType="none"
      statusBarTranslucent
      navigationBarTranslucent
      onRequestClose={onClose}
    >
      <Animated.View style={[StyleSheet.absoluteFill, scrim]}>
        <Scrim className="bg-scrim-medium" onPress={onClose} />
      </Animated.View>
      <Card
        accessibilityRole="menu"
        className="overflow-hidden bg-m-paper"
        style={[
          SHADOWS.md,
          {
            marginHorizontal: CARD_MARGIN,
            marginTop: place.cardTop,
            transformOrigin: `${Math.round(origin.x)}px ${Math.round(origin.y)}px`,
          },
          card,
        ]}
      >
        <View
          className="items-center gap-12 border-m-divider border-b pb-12"
          style={[band, { flexDirection: isLeading ? "row" : "row-reverse" }]}
        >
          <View className="min-w-0 flex-1">{header}</View>
        </View>
        <View className="py-6">
          {items.map((item, index) => (
            <DropRow
              key={keyOf(item)}
              item={item}
              index={index}
              open={open}
              isReducedMotion={isReduced}
              onChoose={choose}
            />
          ))}
        </View>
      </Card>
      <Animated.View style={[{ position: "absolute", top: avatar.top, start: avatar.start }, closeButton]}>
        <IconButton
          n="ph-x"
          s={20}
          size={avatar.size}
          className="bg-m-action"
          iconClassName="text-m-text"
          accessibilityLabel={closeLabel}
          onPress={onClose}
        />
      </Animated.View>
    </Modal>
  );
}
