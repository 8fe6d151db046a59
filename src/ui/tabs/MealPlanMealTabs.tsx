import { useEffect, useState } from "react";
import { type LayoutChangeEvent, ScrollView, View } from "react-native";
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withSequence,
  withTiming,
} from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { useHasLargeFont } from "../font-scaling";
import { haptics } from "../haptics";
import { Icon } from "../Icon";
import { Pressable } from "../Pressable";
import { SizedText } from "../SizedText";
import { SlidingIndicator, type TabPlace } from "./SlidingIndicator";
import { useTabInView } from "./use-tab-in-view";

export interface MealPlanTab {
  id: string;
  label: string;
  isDone: boolean;
  accessibilityLabel: string;
}

export interface MealPlanMealTabsProps {
  tabs: readonly MealPlanTab[];
  selectedTabId: string;
  /** Not called for the selected tab. */
  onSelect: (id: string) => void;
  accessibilityLabel: string;
}

/**
 * Up to this many tabs share the row equally. With more of them, or a large system font, they are as wide as their
 * labels, and the row scrolls.
 */
const MOST_EQUAL = 3;
const INSET = 4;
const SLIDING = { duration: 220 };
const POPPING = { duration: 140 };
const POP = 1.3;

/** Pops in when its tab becomes done, but not if it was done from the beginning. */
function DoneCheck({ isSelected, isNew }: { isSelected: boolean; isNew: boolean }) {
  const [popsIn] = useState(isNew);
  const scale = useSharedValue(popsIn ? 0 : 1);
  useEffect(() => {
    if (popsIn) scale.set(withSequence(withTiming(POP, POPPING), withTiming(1, POPPING)));
  }, [scale, popsIn]);
  const style = useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
  return (
    <Animated.View style={style}>
      <Icon n="ph-check-circle" s={14} className={isSelected ? "text-m-on-primary" : "text-success"} />
    </Animated.View>
  );
}

/** Tabs in a row with a pill under the selected one; those that are done bear a check. */
export function MealPlanMealTabs({
  tabs,
  selectedTabId,
  onSelect,
  accessibilityLabel,
}: MealPlanMealTabsProps) {
  const reducedMotion = useReducedMotion();
  const [places, setPlaces] = useState<Readonly<Record<string, TabPlace>>>({});
  const [rowWidth, setRowWidth] = useState(0);
  const inView = useTabInView(selectedTabId, tabs.length);
  const measure = (id: string) => {
    const place = inView.measure(id);
    return (event: LayoutChangeEvent) => {
      place(event);
      const { x, width } = event.nativeEvent.layout;
      setPlaces((known) =>
        known[id]?.x === x && known[id]?.width === width ? known : { ...known, [id]: { x, width } },
      );
    };
  };
  const press = (id: string) => {
    if (id === selectedTabId) return;
    haptics.selection();
    onSelect(id);
  };
  const isScrolled = useHasLargeFont() || tabs.length > MOST_EQUAL;
  const share = isScrolled ? "grow px-6" : "min-w-0 flex-1";
  return (
    <ScrollView
      {...inView.strip}
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={accessibilityLabel}
      className="grow-0 rounded-14 bg-m-action"
      contentContainerClassName="grow"
    >
      <View
        onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)}
        className="grow flex-row gap-4"
        style={{ padding: INSET }}
      >
        <SlidingIndicator
          place={places[selectedTabId]}
          rowWidth={rowWidth}
          sliding={SLIDING}
          inset={INSET}
          className="rounded-11"
        />
        {tabs.map(({ id, label, isDone, accessibilityLabel: spoken }) => {
          const isSelected = id === selectedTabId;
          return (
            <Pressable
              key={id}
              pressScale="button"
              hitSlop={INSET}
              accessibilityRole="tab"
              accessibilityState={{ selected: isSelected }}
              accessibilityLabel={spoken}
              onPress={() => press(id)}
              onLayout={measure(id)}
              className={`min-h-36 flex-row items-center justify-center gap-4 rounded-11 ${share}`}
            >
              {isDone ? <DoneCheck isSelected={isSelected} isNew={rowWidth > 0 && !reducedMotion} /> : null}
              <SizedText
                size={13}
                weight={isSelected ? 700 : 500}
                className={isSelected ? "shrink text-m-on-primary" : "shrink text-m-muted"}
              >
                {label}
              </SizedText>
            </Pressable>
          );
        })}
      </View>
    </ScrollView>
  );
}
