import { type ReactNode, useEffect, useRef } from "react";
import { View } from "react-native";
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from "react-native-reanimated";
import { useReducedMotion } from "@/platform/accessibility/reduced-motion";
import { cn } from "../cn";
import { useHasLargeFont } from "../font-scaling";
import { DisplayText } from "../forms/DisplayText";
import { arabicLineHeight } from "../theme/type-scale";
import { OutlinedNumber } from "./OutlinedNumber";
import { PosterTitle, type TitleSize } from "./PosterTitle";
import { POSTER_BACKGROUND, POSTER_BRAND, POSTER_EYEBROW, POSTER_LINE } from "./palette";
import { posterDigits } from "./title-fit";

const LATIN_TITLE = { fontSize: 44, lineHeight: 42 };
const ARABIC_TITLE = { fontSize: 36, lineHeight: arabicLineHeight(36) };
const FADING = { duration: 300 };

export interface PosterCardProps {
  /** Drawn in outline behind the text; none without it. */
  bigNumber?: number | string | null;
  numberTone?: "default" | "brand";
  numberFontSize?: number;
  numberOffsetEnd?: number;
  numberOffsetTop?: number;
  hasLeadingBar?: boolean;
  /** Drawn over the number; it positions itself. */
  badge?: ReactNode;
  eyebrow?: string;
  title: string;
  titleLatinStyle?: TitleSize;
  titleArabicStyle?: TitleSize;
  titleLines?: number;
  accessibilityLabel?: string;
  /** With a new key, the content fades in. */
  contentKey?: string | null;
  paddingVertical?: number;
  actionsGap?: number;
  /** Joins a card below it. */
  hasFlatBottom?: boolean;
  children?: ReactNode;
  actions?: ReactNode;
}

/** A dark card in both schemes, with a large title over a huge number. */
export function PosterCard({
  bigNumber = null,
  numberTone = "default",
  numberFontSize = 132,
  numberOffsetEnd = -6,
  numberOffsetTop = -22,
  hasLeadingBar = false,
  badge = null,
  eyebrow = "",
  title,
  titleLatinStyle = LATIN_TITLE,
  titleArabicStyle = ARABIC_TITLE,
  titleLines = 2,
  accessibilityLabel,
  contentKey = null,
  paddingVertical = 16,
  actionsGap = 16,
  hasFlatBottom = false,
  children,
  actions,
}: PosterCardProps) {
  const reducedMotion = useReducedMotion();
  const hasLargeLetters = useHasLargeFont();
  const opacity = useSharedValue(1);
  const shownKey = useRef(contentKey);
  useEffect(() => {
    if (shownKey.current === contentKey) return;
    shownKey.current = contentKey;
    if (reducedMotion) return;
    opacity.set(0);
    opacity.set(withTiming(1, FADING));
  }, [opacity, contentKey, reducedMotion]);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.get() }));

  return (
    <View
      className={hasFlatBottom ? "overflow-hidden rounded-t-20" : "overflow-hidden rounded-20"}
      style={{ backgroundColor: POSTER_BACKGROUND, paddingHorizontal: 16, paddingVertical }}
    >
      {hasLeadingBar ? (
        <View className="absolute inset-y-0 start-0 w-6" style={{ backgroundColor: POSTER_BRAND }} />
      ) : null}
      {bigNumber === null ? null : (
        <OutlinedNumber
          value={posterDigits(bigNumber)}
          strokeColor={numberTone === "brand" ? POSTER_BRAND : POSTER_LINE}
          fontSize={numberFontSize}
          offsetEnd={numberOffsetEnd}
          offsetTop={numberOffsetTop}
        />
      )}
      {badge}
      <Animated.View style={fading}>
        <View accessible accessibilityLabel={accessibilityLabel}>
          {eyebrow ? (
            <DisplayText
              latinWeight={600}
              arabicWeight={700}
              latinStyle={{ fontSize: 11, lineHeight: 16, letterSpacing: 2.2 }}
              arabicStyle={{ fontSize: 11, lineHeight: arabicLineHeight(11) }}
              style={{ color: POSTER_EYEBROW }}
            >
              {eyebrow}
            </DisplayText>
          ) : null}
          <PosterTitle lines={titleLines} latin={titleLatinStyle} arabic={titleArabicStyle}>
            {title}
          </PosterTitle>
          {children}
        </View>
        {actions ? (
          <View
            className={cn("mt-12 flex-row items-center", hasLargeLetters && "flex-wrap")}
            style={{ gap: actionsGap }}
          >
            {actions}
          </View>
        ) : null}
      </Animated.View>
    </View>
  );
}
