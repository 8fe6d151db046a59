import { useEffect, useRef, useState } from "react";
import { type LayoutRectangle, ScrollView, View } from "react-native";
import { isRtlLayout } from "@/platform/text/layout-direction";
import { scrollOffsetFor } from "@/platform/touch/scroll-place";
import { cn } from "../cn";
import { IconButton } from "../IconButton";
import { type Tab, UnderlineTab } from "./UnderlineTab";

export interface UnderlineTabsProps<Id extends string> {
  tabs: readonly Tab<Id>[];
  /** The id of the active tab. */
  value: Id;
  onChange?: (id: Id) => void;
  className?: string;
}

/** The space kept before the active tab when the bar scrolls to it. */
const MARGIN = 32;
/** Tabs that stick out no further than this still count as fitting. */
const SLACK = 8;

/** The scroll offset, from the left edge, that brings a tab near the start of the bar. */
export function tabOffset(
  { x, width }: Pick<LayoutRectangle, "x" | "width">,
  view: number,
  content: number,
  margin = MARGIN,
) {
  const farthest = Math.max(0, content - view);
  const wanted = isRtlLayout ? x + width + margin - view : x - margin;
  return scrollOffsetFor(Math.min(farthest, Math.max(0, wanted)), farthest);
}

/** A bar of text tabs. Those that don't fit can be scrolled to. */
export function UnderlineTabs<Id extends string>({
  tabs,
  value,
  onChange,
  className,
}: UnderlineTabsProps<Id>) {
  const bar = useRef<ScrollView>(null);
  const [viewWidth, setViewWidth] = useState(0);
  const [contentWidth, setContentWidth] = useState(0);
  const [places, setPlaces] = useState<Partial<Record<Id, LayoutRectangle>>>({});
  const [wasScrolled, setWasScrolled] = useState(false);
  const place = places[value];

  useEffect(() => {
    if (place && viewWidth > 0 && contentWidth > 0)
      bar.current?.scrollTo({ x: tabOffset(place, viewWidth, contentWidth), animated: true });
  }, [place, viewWidth, contentWidth]);

  const scrollToEnd = () => {
    const farthest = contentWidth - viewWidth;
    setWasScrolled(true);
    bar.current?.scrollTo({
      x: scrollOffsetFor(isRtlLayout ? 0 : farthest, farthest),
      animated: true,
    });
  };

  return (
    <View className={cn("flex-row items-center border-border border-b", className)}>
      <ScrollView
        ref={bar}
        horizontal
        showsHorizontalScrollIndicator={false}
        accessibilityRole="tablist"
        className="flex-1"
        contentContainerClassName="px-4"
        onLayout={({ nativeEvent }) => setViewWidth(nativeEvent.layout.width)}
        onContentSizeChange={setContentWidth}
        onScrollBeginDrag={() => setWasScrolled(true)}
      >
        {tabs.map((tab) => (
          <UnderlineTab
            key={tab.id}
            tab={tab}
            isActive={tab.id === value}
            onPress={() => onChange?.(tab.id)}
            onLayout={({ nativeEvent: { layout } }) => setPlaces((all) => ({ ...all, [tab.id]: layout }))}
          />
        ))}
      </ScrollView>
      {!wasScrolled && viewWidth > 0 && contentWidth > viewWidth + SLACK ? (
        <IconButton
          n="ph-caret-right"
          mirrorInRtl
          s={16}
          size={32}
          className="ms-4 bg-surface-2"
          accessibilityLabel={tabs.at(-1)?.label}
          onPress={scrollToEnd}
        />
      ) : null}
    </View>
  );
}
