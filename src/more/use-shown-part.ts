import { router, useLocalSearchParams } from "expo-router";
import { type RefObject, useEffect, useRef } from "react";
import type { ScrollView, View } from "react-native";

/** React Native's types leave it out. */
type WithContent = ScrollView & { getInnerViewRef: () => View | null };

/** By then the page's entrance has ended, and its layout is final. */
const AFTER_ENTRANCE_MS = 600;
const MARGIN = 12;

/** Scrolls to the part that the URL names (`part=coach`), because the settings are longer than a phone's screen. */
export function useShownPart(page: RefObject<ScrollView | null>): RefObject<View | null> {
  const { part } = useLocalSearchParams();
  const coach = useRef<View>(null);

  useEffect(() => {
    if (part !== "coach") return;
    const timer = setTimeout(() => {
      const content = (page.current as WithContent | null)?.getInnerViewRef();
      if (content)
        coach.current?.measureLayout(content, (_x, y) =>
          page.current?.scrollTo({ y: y - MARGIN, animated: true }),
        );
      // Cleared, so that the next notification scrolls there again.
      router.setParams({ part: undefined });
    }, AFTER_ENTRANCE_MS);
    return () => clearTimeout(timer);
  }, [part, page]);

  return coach;
}
