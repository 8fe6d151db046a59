import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import { useI18n } from "@/i18n/provider";
import { useBackKey } from "@/ui/back-key";
import { feedback } from "@/ui/feedback";
import { haptics } from "@/ui/haptics";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { useRestoreFocus } from "@/ui/restore-focus";
import { BACKDROP_COLOR, BACKDROP_OPACITY } from "./backdrop";
import { CLOSE_MS, CLOSE_STAGGER_MS, type MenuAnchor, MenuBubble } from "./MenuBubble";
import { placeItems } from "./radial-layout";
import type { FabMenuItem } from "./use-fab-menu-items";

const DARKEN = { duration: 220, easing: Easing.out(Easing.quad), reduceMotion: ReduceMotion.Never };
/** The screen brightens a moment after the first bubble has left. */
const LIGHTEN_AFTER_MS = 60;
/** What was chosen opens while the bubbles are still flying back. */
const SELECT_AFTER_MS = 140;

interface RadialFabMenuProps {
  open: boolean;
  onClose: () => void;
  items: readonly FabMenuItem[];
  anchor: MenuAnchor;
}

/** The round button's menu, mounted only while it is visible, including its closing animation. */
export function RadialFabMenu(props: RadialFabMenuProps) {
  const { open } = props;
  const [isMounted, setIsMounted] = useState(open);
  if (open && !isMounted) setIsMounted(true);
  return isMounted ? <MenuOverlay {...props} onClosed={() => setIsMounted(false)} /> : null;
}

function MenuOverlay({
  open,
  onClose,
  items,
  anchor,
  onClosed,
}: RadialFabMenuProps & { onClosed: () => void }) {
  const { t } = useI18n();
  const bubbles = placeItems(items);
  const count = bubbles.length;

  useBackKey(open, () => {
    onClose();
    return true;
  });

  useRestoreFocus(open);

  const backdrop = useSharedValue(0);
  const closed = useEffectEvent(() => {
    if (!open) onClosed();
  });
  useEffect(() => {
    if (open) {
      backdrop.set(withTiming(1, DARKEN));
      return;
    }
    const finish = () => closed();
    const duration = CLOSE_MS + count * CLOSE_STAGGER_MS - LIGHTEN_AFTER_MS;
    const lighten = withTiming(0, { duration }, (finished) => {
      "worklet";
      if (finished) scheduleOnRN(finish);
    });
    backdrop.set(withDelay(LIGHTEN_AFTER_MS, lighten, ReduceMotion.Never));
  }, [open, count, backdrop]);
  const darkness = useAnimatedStyle(() => ({ opacity: backdrop.get() * BACKDROP_OPACITY }));

  const select = ({ isLocked, onSelect }: FabMenuItem) => {
    if (isLocked) {
      haptics.error();
      toast.error(t("app.shell.fab.lockedByCoach"));
      return;
    }
    feedback("select");
    onClose();
    setTimeout(onSelect, SELECT_AFTER_MS);
  };

  return (
    <View pointerEvents={open ? "auto" : "none"} className="absolute inset-0">
      <Pressable
        pressScale="none"
        accessibilityLabel={t("common.close")}
        onPress={onClose}
        className="absolute inset-0"
      >
        <Animated.View style={[StyleSheet.absoluteFill, { backgroundColor: BACKDROP_COLOR }, darkness]} />
      </Pressable>
      <View accessibilityRole="menu" pointerEvents={open ? "box-none" : "none"} className="absolute inset-0">
        {bubbles.map(({ item, slot }, index) => (
          <MenuBubble
            key={item.id}
            item={item}
            slot={slot}
            index={index}
            itemCount={count}
            isOpen={open}
            anchor={anchor}
            onPress={() => select(item)}
          />
        ))}
      </View>
    </View>
  );
}
