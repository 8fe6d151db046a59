import type { TextStyle } from "react-native";
import { ARABIC_FONT_BY_WEIGHT, LATIN_FONT_BY_WEIGHT, WORDMARK_FONT_BY_WEIGHT } from "./fonts";

/** "en" stands for every language in Latin letters. */
export type Script = "ar" | "en";

interface TypeSize {
  readonly size: number;
  readonly lineHeight: number;
  readonly weight: number;
  readonly letterSpacing?: number;
}

const type = (size: number, lineHeight: number, weight: number): TypeSize => ({ size, lineHeight, weight });

const LATIN = {
  display: type(34, 40, 600),
  h1: type(28, 34, 600),
  h2: type(22, 28, 600),
  h3: type(18, 24, 600),
  body: type(16, 24, 400),
  "body-sm": type(14, 20, 400),
  label: type(14, 18, 500),
  caption: type(12, 16, 500),
  button: type(16, 20, 600),
};

export type TextRole = keyof typeof LATIN;
export type NumSize = "xl" | "lg" | "md" | "sm";

/** Noto Kufi has deep descenders, and Android clips what exceeds the line height. */
export const arabicLineHeight = (size: number): number => Math.ceil(size * 1.61);

const arabic = (size: number, weight: number, lineHeight = arabicLineHeight(size)): TypeSize =>
  type(size, lineHeight, weight);

const ARABIC: Record<TextRole, TypeSize> = {
  display: arabic(34, 700),
  h1: arabic(28, 700),
  h2: arabic(22, 700),
  h3: arabic(18, 600),
  body: arabic(16, 400, 28),
  "body-sm": arabic(14, 400, 24),
  label: arabic(14, 600),
  caption: arabic(12, 500),
  button: arabic(16, 700),
};

const FIGURES: Record<NumSize, TypeSize> = {
  xl: { ...type(44, 48, 600), letterSpacing: -0.5 },
  lg: type(28, 32, 600),
  md: type(20, 24, 600),
  sm: type(14, 18, 500),
};

export const TEXT_STYLES = {
  ar: ARABIC,
  en: LATIN,
  num: FIGURES,
  wordmark: { ...type(32, 36, 600), letterSpacing: 2.5 },
} as const;

const CLASS_WEIGHTS: Readonly<Record<string, number>> = {
  light: 400,
  normal: 400,
  medium: 500,
  semibold: 600,
  bold: 700,
  extrabold: 700,
};

/** Separates a value from its unit. */
export const THIN_SPACE = "\u2009";

const ARABIC_LETTER = /[\u0600-\u06FF\u0750-\u077F\u08A0-\u08FF\uFB50-\uFDFF\uFE70-\uFEFF]/;

export const scriptFor = (language: string): Script => (language === "ar" ? "ar" : "en");

/** Whether a text, or any text in a list of children, holds an Arabic letter. */
export function containsArabicScript(content: unknown): boolean {
  if (typeof content === "string") return ARABIC_LETTER.test(content);
  return Array.isArray(content) && content.some(containsArabicScript);
}

/** Unicode's direction marks, each for the text that it begins. */
const RIGHT_TO_LEFT = "\u200F";
const LEFT_TO_RIGHT = "\u200E";
/** Also the mark that some figures begin with. */
const LEFT_TO_RIGHT_LETTER = /[A-Za-z\u00C0-\u024F\u200E]/;

const writtenIn = (content: unknown): string =>
  [content]
    .flat(Number.POSITIVE_INFINITY)
    .filter((piece) => typeof piece === "string")
    .join("");

/**
 * The first letter decides a text's direction. An Arabic text that begins with a Latin name or a figure needs a mark to
 * run right to left.
 */
export function rightToLeftMarkFor(content: unknown): string {
  const text = writtenIn(content);
  const latinStart = text.search(LEFT_TO_RIGHT_LETTER);
  return latinStart >= 0 && latinStart < text.search(ARABIC_LETTER) ? RIGHT_TO_LEFT : "";
}

/**
 * The counterpart: a Latin text that begins with an Arabic name needs a mark to run left to right. A text that is
 * mostly Arabic keeps its direction.
 */
export function leftToRightMarkFor(content: unknown): string {
  if (!containsArabicScript(content)) return "";
  const text = writtenIn(content);
  const lettersOf = (letter: RegExp) => text.split(letter).length - 1;
  return text.search(ARABIC_LETTER) < text.search(LEFT_TO_RIGHT_LETTER) &&
    lettersOf(ARABIC_LETTER) < lettersOf(LEFT_TO_RIGHT_LETTER)
    ? LEFT_TO_RIGHT
    : "";
}

export function fontFamilyFor(script: Script, weight: number): string {
  if (script === "ar" && weight >= 700) return ARABIC_FONT_BY_WEIGHT[700];
  const faces = script === "ar" ? ARABIC_FONT_BY_WEIGHT : LATIN_FONT_BY_WEIGHT;
  return faces[weight >= 600 ? 600 : weight >= 500 ? 500 : 400];
}

const lastMatch = (className: string, pattern: RegExp): string | undefined =>
  className
    .split(/\s+/)
    .map((name) => name.match(pattern)?.[1])
    .findLast((found) => found !== undefined);

const classWeight = (className: string) =>
  CLASS_WEIGHTS[lastMatch(className, /^font-(light|normal|medium|semibold|bold|extrabold)$/) ?? ""];

const classSize = (className: string) => Number(lastMatch(className, /^text-(\d+)$/) ?? 14);

function roleForSize(size: number, weight = 400): TextRole {
  if (size >= 31) return "display";
  if (size >= 25) return "h1";
  if (size >= 20) return "h2";
  if (size >= 17) return "h3";
  if (size >= 15) return "body";
  if (size >= 13) return weight >= 500 ? "label" : "body-sm";
  return "caption";
}

const typography = (fontFamily: string, { size, lineHeight }: TypeSize) =>
  ({ fontFamily, fontSize: size, lineHeight, fontWeight: "normal" }) as const;

export type Typography = ReturnType<typeof typography>;

function measure(script: Script, role: TextRole | undefined, className: string): Typography {
  const weight = classWeight(className);
  const chosen = role ?? roleForSize(classSize(className), weight);
  const type = TEXT_STYLES[script][chosen];
  const takesWeight = chosen === "body" || chosen === "body-sm";
  return typography(fontFamilyFor(script, (takesWeight && weight) || type.weight), type);
}

// Cached, because a screen asks thousands of times for the same few dozen styles.
const measured = new Map<string, Typography>();

export interface TextStyleRequest {
  readonly language: string;
  readonly role?: TextRole;
  readonly className?: string;
  readonly children?: unknown;
}

/** Face, size and line height of a text. A size class only chooses the role; the role decides the size. */
export function textStyleFor({ language, role, className = "", children }: TextStyleRequest): Typography {
  const script = containsArabicScript(children) ? "ar" : scriptFor(language);
  const key = `${script} ${role} ${className}`;
  const known = measured.get(key);
  if (known) return known;
  const style = measure(script, role, className);
  measured.set(key, style);
  return style;
}

function figureSize(size: number): NumSize {
  if (size >= 36) return "xl";
  if (size >= 24) return "lg";
  return size >= 17 ? "md" : "sm";
}

/** The type of a figure: Latin digits of one width, in every language. */
export function numberStyleFor({ size, className = "" }: { size?: NumSize; className?: string }) {
  const type = FIGURES[size ?? figureSize(classSize(className))];
  return {
    ...typography(fontFamilyFor("en", type.weight), type),
    letterSpacing: type.letterSpacing ?? 0,
    fontVariant: ["tabular-nums"],
  } satisfies TextStyle;
}

export type WordmarkSize = "wordmark";

export function wordmarkStyleFor(size: WordmarkSize = "wordmark") {
  const type = TEXT_STYLES[size];
  return { ...typography(WORDMARK_FONT_BY_WEIGHT[600], type), letterSpacing: type.letterSpacing };
}

/** What the user types into a field: body text, unless the field's classes ask for another size or weight. */
export const inputTextStyleFor = (language: string, className = ""): Typography =>
  textStyleFor({ language, className: `text-16 ${className}` });

export const formatWithUnit = (value: string | number, unit?: string): string =>
  unit ? `${value}${THIN_SPACE}${unit}` : String(value);
