import { type ReactNode, useLayoutEffect, useState } from "react";
import { StyleSheet, useWindowDimensions, View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";
import Animated, {
  type SharedValue,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from "react-native-reanimated";
import { scheduleOnRN } from "react-native-worklets";
import type { CoachProfile } from "@/domain/records";
import { useStableCallback } from "@/hooks/stable-callback";
import { useI18n } from "@/i18n/provider";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { feedback } from "@/ui/feedback";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import { DOUBLE_TAP_MS, noteGestureTap, noteViewChange } from "@/ui/use-tap-guard";
import { CoachProfileCard } from "./CoachProfileCard";
import { DeckButton } from "./DeckButton";

export interface CoachSwipeDeckProps {
  /** The first one lies on top. */
  coaches: readonly CoachProfile[];
  /** This and `onSkip` are called when the card has flown out. The coach has to be removed from the list then. */
  onLike: (coach: CoachProfile) => void;
  onSkip: (coach: CoachProfile) => void;
  onOpen: (coach: CoachProfile) => void;
  /** Shown in place of an empty deck. */
  emptyContent: ReactNode;
}

/** A card released at this distance or farther flies out. */
const SWIPE_DISTANCE_PX = 120;
/** A card's tilt at the distance of one screen. */
const MAX_TILT_DEGREES = 12;
const FLIES_FOR = { duration: 220 };
/** In widths of the screen. */
const FLIES_TO = 1.4;
const RETURNS_AFTER = 500;
/** The size of the card beneath, until the upper one has been moved aside. */
const NEXT_CARD_SCALE = 0.95;

interface DeckCardProps {
  coach: CoachProfile;
  /** The coach whose card moves. */
  topId: SharedValue<string | undefined>;
  x: SharedValue<number>;
  y: SharedValue<number>;
}

function DeckCard({ coach, topId, x, y }: DeckCardProps) {
  const { width } = useWindowDimensions();
  const { id } = coach;
  const place = useAnimatedStyle(() => {
    const moved = x.get();
    if (topId.get() === id) {
      const tilt = (moved / width) * MAX_TILT_DEGREES;
      return {
        transform: [{ translateX: moved }, { translateY: y.get() }, { rotate: `${tilt}deg` }, { scale: 1 }],
      };
    }
    const uncovered = Math.min(1, Math.abs(moved) / SWIPE_DISTANCE_PX);
    const scale = NEXT_CARD_SCALE + (1 - NEXT_CARD_SCALE) * uncovered;
    return { transform: [{ translateX: 0 }, { translateY: 0 }, { rotate: "0deg" }, { scale }] };
  });
  return (
    <Animated.View style={[StyleSheet.absoluteFill, place]}>
      <CoachProfileCard coach={coach} variant="deck" />
    </Animated.View>
  );
}

function Deck({ coaches, onLike, onSkip, onOpen }: Omit<CoachSwipeDeckProps, "emptyContent">) {
  const { t } = useI18n();
  const { width } = useWindowDimensions();
  const [top, next] = coaches;
  const topId = useSharedValue(top?.id);
  const x = useSharedValue(0);
  const y = useSharedValue(0);
  /** The offset to which the top card is flying, or null. */
  const goal = useSharedValue<number | null>(null);
  // Set together, so that the next card never appears where the last one has flown to.
  useLayoutEffect(() => {
    topId.set(top?.id);
    x.set(0);
    y.set(0);
    noteViewChange();
  }, [top?.id, topId, x, y]);

  const finishSwipe = useStableCallback((id: string | undefined, isLike: boolean) => {
    goal.set(null);
    // By now the coach may have left the list.
    if (!top || top.id !== id) return;
    feedback("select");
    if (isLike) onLike(top);
    else onSkip(top);
    // If a like fails at once, the coach stays in the list: then the card returns.
    x.set(withDelay(RETURNS_AFTER, withSpring(0)));
    y.set(withDelay(RETURNS_AFTER, withSpring(0)));
  });
  const flyOut = useStableCallback((isLike: boolean) => {
    // The card is already flying out.
    if (goal.get() !== null) return;
    const id = top?.id;
    const side = isLike === isRtlLayout ? -1 : 1;
    goal.set(side * FLIES_TO * width);
    x.set(
      withTiming(side * FLIES_TO * width, FLIES_FOR, () => {
        scheduleOnRN(finishSwipe, id, isLike);
      }),
    );
  });
  const openShown = useStableCallback(() => {
    // While the top card is flying out, the next one is visible.
    const shown = goal.get() === null ? top : next;
    if (shown) onOpen(shown);
  });
  // Ignores a habitual second tap on what has led here. A swipe always counts.
  const isSeen = usePointerEventsOnceSeen("", DOUBLE_TAP_MS) === "auto";
  const openTapped = useStableCallback((tapX: number, tapY: number) => {
    if (!isSeen) return;
    noteGestureTap(tapX, tapY);
    openShown();
  });

  // Created once: a new gesture would cancel one in progress.
  const [gesture] = useState(() => {
    const pan = Gesture.Pan()
      .onUpdate(({ translationX, translationY }) => {
        const flownTo = goal.get();
        // A quick next swipe is meant for the next card: it must not bring the last one back.
        if (flownTo !== null) return x.set(flownTo);
        x.set(translationX);
        y.set(translationY);
      })
      .onEnd(({ translationX }) => {
        if (Math.abs(translationX) < SWIPE_DISTANCE_PX) {
          x.set(withSpring(0));
          y.set(withSpring(0));
        } else scheduleOnRN(flyOut, translationX > 0 !== isRtlLayout);
      });
    const tap = Gesture.Tap().onEnd(({ absoluteX, absoluteY }) =>
      scheduleOnRN(openTapped, absoluteX, absoluteY),
    );
    return Gesture.Exclusive(pan, tap);
  });

  return (
    <View className="min-h-0 flex-1 gap-16">
      <GestureDetector gesture={gesture} touchAction="none">
        <View className="min-h-0 w-full max-w-420 flex-1 self-center">
          {next ? (
            <View key={next.id} aria-hidden className="absolute inset-0">
              <DeckCard coach={next} topId={topId} x={x} y={y} />
            </View>
          ) : null}
          {top ? (
            <View key={top.id} className="absolute inset-0">
              <DeckCard coach={top} topId={topId} x={x} y={y} />
            </View>
          ) : null}
        </View>
      </GestureDetector>
      <View className="flex-row items-center justify-center gap-20">
        <DeckButton icon="ph-x" label={t("findCoach.skip")} onPress={() => flyOut(false)} />
        <DeckButton icon="ph-info" label={t("findCoach.details")} onPress={openShown} />
        <DeckButton
          isIrreversible
          isPrimary
          icon="ph-heart-fill"
          label={t("findCoach.like")}
          onPress={() => flyOut(true)}
        />
      </View>
    </View>
  );
}

/** Coaches as a stack of cards: a swipe to the side or a button likes or skips the upper one, a tap opens it. */
export function CoachSwipeDeck({ emptyContent, ...deck }: CoachSwipeDeckProps) {
  return deck.coaches.length > 0 ? <Deck {...deck} /> : emptyContent;
}
