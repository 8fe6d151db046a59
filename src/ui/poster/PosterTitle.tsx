import { useState } from "react";
import { reportingLines } from "@/platform/text/text-lines";
import { DisplayText } from "../forms/DisplayText";
import { POSTER_INK } from "./palette";
import { fits, LEAST_SCALE, smaller } from "./title-fit";

export interface TitleSize {
  fontSize: number;
  lineHeight: number;
}

interface PosterTitleProps {
  children: string;
  lines: number;
  latin: TitleSize;
  arabic: TitleSize;
}

const scaled = ({ fontSize, lineHeight }: TitleSize, scale: number): TitleSize => ({
  fontSize: fontSize * scale,
  lineHeight: lineHeight * scale,
});

/** Shrinks until it fits, and is cut only when that doesn't help. */
export function PosterTitle({ children, lines, latin, arabic }: PosterTitleProps) {
  const [fit, setFit] = useState({ title: children, scale: 1 });
  const scale = fit.title === children ? fit.scale : 1;
  const isSmallest = scale <= LEAST_SCALE;
  return (
    <DisplayText
      // Remounted for each size, because browsers report no layout if the height stays the same.
      key={`${children} ${scale}`}
      {...reportingLines((shown) => {
        if (!isSmallest && !fits(shown, lines)) setFit({ title: children, scale: smaller(scale) });
      })}
      // Large already: any larger, its words would break.
      allowFontScaling={false}
      numberOfLines={isSmallest ? lines : undefined}
      latinStyle={scaled(latin, scale)}
      arabicStyle={scaled(arabic, scale)}
      style={{ color: POSTER_INK, paddingTop: 8, marginEnd: 40 }}
    >
      {children}
    </DisplayText>
  );
}
