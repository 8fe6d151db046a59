import { type ComponentProps, type ReactNode, use } from "react";
import { useActiveLocale } from "@/i18n/provider";
import { PlatformText } from "@/platform/even-letters";
import { startedRightToLeft, TEXT_DIRECTION } from "@/platform/layout-direction";
import { cn } from "./cn";
import { useHasLargeLetters } from "./room-for-letters";
import { ShrinkingText } from "./ShrinkingText";
import { SheetContext } from "./sheet/SheetContext";
import { isOneWord, textOf } from "./text-of";
import { type TextTone, toneClass } from "./text-tones";
import { leftToRightMarkFor, rightToLeftMarkFor, type TextRole, textStyleFor } from "./theme/type-scale";

const ROLES = {
  display: "display",
  h1: "h1",
  h2: "h2",
  h3: "h3",
  h4: "h1",
  h5: "h2",
  h6: "h3",
  subtitle1: "body",
  subtitle2: "label",
  body: "body",
  body1: "body",
  "body-sm": "body-sm",
  body2: "body-sm",
  label: "label",
  overline: "label",
  caption: "caption",
  button: "button",
} as const satisfies Record<string, TextRole>;

export type TextVariant = keyof typeof ROLES;

export interface TextProps extends ComponentProps<typeof PlatformText> {
  variant?: TextVariant;
  tone?: TextTone;
  /** One line however large the letters are: in bars, and in rows whose height is reckoned beforehand. */
  staysOneLine?: boolean;
}

/** No word is longer. What is, such as an address, may go on in the next line. */
const LONGEST_WORD = 30;

const isShortWord = (children: ReactNode) =>
  isOneWord(children) && (textOf(children) ?? "").length <= LONGEST_WORD;

/** How a text makes do with its room. */
function fitting(props: TextProps, areLettersLarge: boolean) {
  const { adjustsFontSizeToFit, allowFontScaling, numberOfLines, staysOneLine, children } = props;
  if (adjustsFontSizeToFit) return { Line: ShrinkingText };
  if (!areLettersLarge || allowFontScaling === false) return { Line: PlatformText };
  // It grows only as far as there is room.
  if (staysOneLine) return { Line: ShrinkingText, minimumFontScale: 1 };
  // A single word shrinks before it is torn, and what had one line may have a second one.
  if (numberOfLines === 1 ? isOneWord(children) : isShortWord(children)) return { Line: ShrinkingText };
  return { Line: PlatformText, ...(numberOfLines === 1 && { numberOfLines: 2 }) };
}

// Spaced letters would tear joined Arabic script apart.
const JOINED = startedRightToLeft ? { letterSpacing: 0 } : undefined;

/** All running text. Role and script decide face, size and line height; the caller decides the rest. */
export function Text({
  variant,
  tone = "primary",
  staysOneLine,
  className,
  style,
  children,
  ...rest
}: TextProps) {
  const language = useActiveLocale();
  const role = variant && ROLES[variant];
  const mark = startedRightToLeft ? rightToLeftMarkFor(children) : leftToRightMarkFor(children);
  const noteHeading = rest.accessibilityRole === "header" ? use(SheetContext).noteHeading : undefined;
  const live = rest["aria-live"];
  const { Line, ...fit } = fitting({ ...rest, staysOneLine, children }, useHasLargeLetters());
  const props = {
    ...rest,
    ...(staysOneLine && { numberOfLines: 1 }),
    ...fit,
    // A phone's text knows it by this name alone.
    ...(live && { accessibilityLiveRegion: live === "off" ? ("none" as const) : live }),
    ...(noteHeading && { ref: noteHeading, accessible: true }),
    className: cn(toneClass(tone), className),
    style: [TEXT_DIRECTION, style, textStyleFor({ language, role, className, children }), JOINED],
  };
  if (!mark) return <Line {...props}>{children}</Line>;
  return (
    <Line {...props}>
      {mark}
      {children}
    </Line>
  );
}
