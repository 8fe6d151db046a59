import { useEffect, useRef, useState } from "react";
import { type LayoutChangeEvent, ScrollView, View } from "react-native";
import { Easing } from "react-native-reanimated";
import { type ProgressSection, progressSectionsFor } from "@/domain/day/progress-sections";
import { clamp } from "@/domain/numbers";
import { useI18n } from "@/i18n/provider";
import { scrollOffsetFor } from "@/platform/touch/scroll-place";
import { haptics } from "@/ui/haptics";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { SlidingIndicator, type TabPlace } from "@/ui/tabs/SlidingIndicator";
import { QuietTab } from "./QuietTab";
import type { ProgressVariant } from "./section-props";

interface SectionChipsProps {
  section: ProgressSection;
  onSectionChange: (section: ProgressSection) => void;
}

const SLIDING = { duration: 280, easing: Easing.bezier(0.2, 0.8, 0.2, 1) };

/** Shows the pressed section as chosen until the screen has switched to it. */
function usePressedSection({ section, onSectionChange }: SectionChipsProps) {
  const [press, setPress] = useState<{ from: ProgressSection; to: ProgressSection } | null>(null);
  if (press && press.from !== section) setPress(null);
  const shown = press?.from === section ? press.to : section;
  const choose = (to: ProgressSection) => {
    if (to === shown) return;
    haptics.selection();
    setPress({ from: section, to });
    // The pill starts to move before the new section is rendered, which takes a moment.
    requestAnimationFrame(() => onSectionChange(to));
  };
  return { shown, choose };
}

function ClientSectionChips(props: SectionChipsProps) {
  const { t } = useI18n();
  const { shown, choose } = usePressedSection(props);
  const row = useRef<ScrollView>(null);
  const [places, setPlaces] = useState<Partial<Record<ProgressSection, TabPlace>>>({});
  const [viewWidth, setViewWidth] = useState(0);
  const [rowWidth, setRowWidth] = useState(0);
  const [wasPlaced, setWasPlaced] = useState(false);
  const place = places[shown];

  useEffect(() => {
    if (!place || viewWidth === 0 || rowWidth === 0) return;
    const farthest = Math.max(0, rowWidth - viewWidth);
    const inMiddle = clamp(place.x + place.width / 2 - viewWidth / 2, 0, farthest);
    row.current?.scrollTo({ x: scrollOffsetFor(inMiddle, farthest), animated: wasPlaced });
    setWasPlaced(true);
  }, [place, viewWidth, rowWidth, wasPlaced]);

  const measure =
    (section: ProgressSection) =>
    ({ nativeEvent }: LayoutChangeEvent) => {
      const { x, width } = nativeEvent.layout;
      setPlaces((known) =>
        known[section]?.x === x && known[section]?.width === width
          ? known
          : { ...known, [section]: { x, width } },
      );
    };
  return (
    <ScrollView
      ref={row}
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={t("progress.sections.navLabel")}
      onLayout={({ nativeEvent }) => setViewWidth(nativeEvent.layout.width)}
      className="rounded-full bg-m-action"
      contentContainerClassName="grow"
    >
      <View
        className="grow flex-row px-4"
        onLayout={({ nativeEvent }) => setRowWidth(nativeEvent.layout.width)}
      >
        <SlidingIndicator place={place} rowWidth={rowWidth} sliding={SLIDING} inset={4} />
        {progressSectionsFor("client").map((section) => {
          const isShown = section === shown;
          return (
            <Pressable
              key={section}
              pressScale="none"
              accessibilityRole="tab"
              aria-selected={isShown}
              onPress={() => choose(section)}
              onLayout={measure(section)}
              className="min-h-44 grow -outline-offset-2 items-center justify-center px-16"
            >
              <Text
                tone="inherit"
                numberOfLines={1}
                className={
                  isShown ? "font-bold text-14 text-m-on-primary" : "font-medium text-14 text-m-muted"
                }
              >
                {t(`progress.sections.${section}`)}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </ScrollView>
  );
}

function CoachSectionTabs({ section, onSectionChange }: SectionChipsProps) {
  const { t } = useI18n();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      accessibilityRole="tablist"
      accessibilityLabel={t("progress.sections.navLabel")}
      // A scroll view clips touches, too: the padding makes room for the tabs' `hitSlop`.
      className="-my-8 max-w-full grow-0 self-start"
      contentContainerClassName="gap-4 py-8"
    >
      {progressSectionsFor("coach").map((one) => (
        <QuietTab
          key={one}
          label={t(`progress.sections.${one}`)}
          selected={one === section}
          onPress={() => one !== section && onSectionChange(one)}
        />
      ))}
    </ScrollView>
  );
}

/** The parts of somebody's progress. */
export const ProgressSectionChips = ({
  variant,
  ...props
}: SectionChipsProps & { variant: ProgressVariant }) =>
  variant === "client" ? <ClientSectionChips {...props} /> : <CoachSectionTabs {...props} />;
