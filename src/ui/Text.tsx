import { type ComponentProps, use } from "react";
import { useActiveLocale } from "@/i18n/provider";
import { PlatformText } from "@/platform/even-letters";
import { startedRightToLeft, TEXT_DIRECTION } from "@/platform/layout-direction";
import { cn } from "./cn";
import { useHasLargeLetters } from "./room-for-letters";
import { ShrinkingText } from "./ShrinkingText";
import { SheetContext } from "./sheet/SheetContext";
import { isOneWord } from "./text-of";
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

/** One line. Where the letters are large there may be a second one, and a single word shrinks instead. */
function LineWithRoom(props: ComponentProps<typeof PlatformText>) {
  if (!useHasLargeLetters()) return <PlatformText {...props} />;
  if (isOneWord(props.children)) return <ShrinkingText {...props} />;
  return <PlatformText {...props} numberOfLines={2} />;
}

/** One line at any size: it grows only as far as there is room. */
function HeldLine(props: ComponentProps<typeof PlatformText>) {
  if (!useHasLargeLetters()) return <PlatformText {...props} />;
  return <ShrinkingText {...props} minimumFontScale={1} />;
}

function lineFor({ adjustsFontSizeToFit, allowFontScaling, numberOfLines, staysOneLine }: TextProps) {
  if (adjustsFontSizeToFit) return ShrinkingText;
  if (allowFontScaling === false) return PlatformText;
  if (staysOneLine) return HeldLine;
  return numberOfLines === 1 ? LineWithRoom : PlatformText;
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
  const props = {
    ...rest,
    ...(staysOneLine && { numberOfLines: 1 }),
    // A phone's text knows it by this name alone.
    ...(live && { accessibilityLiveRegion: live === "off" ? ("none" as const) : live }),
    ...(noteHeading && { ref: noteHeading, accessible: true }),
    className: cn(toneClass(tone), className),
    style: [TEXT_DIRECTION, style, textStyleFor({ language, role, className, children }), JOINED],
  };
  const Line = lineFor({ ...rest, staysOneLine });
  if (!mark) return <Line {...props}>{children}</Line>;
  return (
    <Line {...props}>
      {mark}
      {children}
    </Line>
  );
}
