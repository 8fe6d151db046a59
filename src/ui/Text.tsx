import { type ComponentProps, type ReactNode, use } from "react";
import { useActiveLocale } from "@/i18n/provider";
import { isRtlLayout, TEXT_DIRECTION } from "@/platform/text/layout-direction";
import { PlatformText } from "@/platform/text/platform-text";
import { cn } from "./cn";
import { useHasLargeFont } from "./font-scaling";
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
  /** Stays on one line at any system font size: for bars, and for rows with a precomputed height. */
  staysOneLine?: boolean;
}

/** The longest word that is shrunk to fit. Anything longer, such as an address, may wrap. */
const LONGEST_WORD = 30;

const isShortWord = (children: ReactNode) =>
  isOneWord(children) && (textOf(children) ?? "").length <= LONGEST_WORD;

/** Chooses between wrapping and shrinking. */
function fitting(props: TextProps, areLettersLarge: boolean) {
  const { adjustsFontSizeToFit, allowFontScaling, numberOfLines, staysOneLine, children } = props;
  if (adjustsFontSizeToFit) return { Line: ShrinkingText };
  if (!areLettersLarge || allowFontScaling === false) return { Line: PlatformText };
  // Follows the system's font size only as far as there is room.
  if (staysOneLine) return { Line: ShrinkingText, minimumFontScale: 1 };
  // A single word shrinks instead of breaking, and other one-line texts may wrap to a second line.
  if (numberOfLines === 1 ? isOneWord(children) : isShortWord(children)) return { Line: ShrinkingText };
  return { Line: PlatformText, ...(numberOfLines === 1 && { numberOfLines: 2 }) };
}

// Spaced letters would tear joined Arabic script apart.
const JOINED = isRtlLayout ? { letterSpacing: 0 } : undefined;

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
  const mark = isRtlLayout ? rightToLeftMarkFor(children) : leftToRightMarkFor(children);
  const noteHeading = rest.accessibilityRole === "header" ? use(SheetContext).noteHeading : undefined;
  const live = rest["aria-live"];
  const { Line, ...fit } = fitting({ ...rest, staysOneLine, children }, useHasLargeFont());
  const props = {
    ...rest,
    ...(staysOneLine && { numberOfLines: 1 }),
    ...fit,
    // The native text takes live regions only under this name.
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
