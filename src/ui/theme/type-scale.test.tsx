import { act, render, screen } from "@testing-library/react-native";
import { Fragment } from "react";
import { Dimensions, StyleSheet, type TextStyle, View } from "react-native";
import { dictionaryOf } from "@/i18n/dictionaries";
import { PlatformText } from "@/platform/text/platform-text";
import { drawnLetters } from "../../../test/android-letters";
import { readFontLetters } from "../../../test/font-letters";
import { FieldInput } from "../FieldInput";
import { Num } from "../Num";
import { Text } from "../Text";
import {
  arabicLineHeight,
  containsArabicScript,
  fontFamilyFor,
  formatWithUnit,
  inputTextStyleFor,
  leftToRightMarkFor,
  numberStyleFor,
  rightToLeftMarkFor,
  TEXT_STYLES,
  textStyleFor,
} from "./type-scale";

test.each([
  // An Arabic interface, an Arabic name in an English one
  [{ language: "ar", children: "Hello" }, "NotoKufiArabic-Regular 14/24"],
  [{ language: "en", children: ["Hi ", ["سارة"]] }, "NotoKufiArabic-Regular 14/24"],
  [{ language: "de", children: "Größe" }, "Outfit-Regular 14/20"],
  // The role beats the size class, the size class only chooses a role
  [{ language: "en", role: "h3", className: "text-20" }, "Outfit-SemiBold 18/24"],
  [{ language: "en", className: "text-20" }, "Outfit-SemiBold 22/28"],
  [{ language: "en", className: "text-11" }, "Outfit-Medium 12/16"],
  [{ language: "en", className: "text-14 text-ink-2 text-31" }, "Outfit-SemiBold 34/40"],
  // Only running text takes its weight from the classes
  [{ language: "en", className: "text-15 font-bold" }, "Outfit-SemiBold 16/24"],
  [{ language: "ar", className: "text-16 font-extrabold" }, "NotoKufiArabic-Bold 16/28"],
  [{ language: "en", className: "text-14 font-bold" }, "Outfit-Medium 14/18"],
  [{ language: "en", className: "text-12 font-bold" }, "Outfit-Medium 12/16"],
  [{ language: "ar", className: "font-medium font-light" }, "NotoKufiArabic-Regular 14/24"],
] as const)("%j draws %s", (request, expected) => {
  const { fontFamily, fontSize, lineHeight, fontWeight } = textStyleFor(request);
  expect(`${fontFamily} ${fontSize}/${lineHeight}`).toBe(expected);
  expect(fontWeight).toBe("normal");
});

/** The least line height for a letter. Android lays the room beyond the font's own evenly above and below it. */
function leastLineHeight(letters: string, face: string): number {
  const [family, weight] = face.split("-");
  const folder = { NotoKufiArabic: "noto-kufi-arabic", Outfit: "outfit", Saira: "saira" }[family ?? ""];
  const number = { Regular: 400, Medium: 500, SemiBold: 600, Bold: 700, ExtraBold: 800 }[weight ?? ""];
  const path = `${folder}/${number}${weight}/${family}_${number}${weight}.ttf`;
  const { ascent, descent, reachOf } = readFontLetters(`node_modules/@expo-google-fonts/${path}`);
  const needed = [...letters].flatMap((letter) => {
    const reach = reachOf(letter);
    return reach ? [2 * reach.highest - ascent + descent, 2 * reach.lowest + ascent - descent] : [];
  });
  return Math.max(...needed);
}

const lettersOf = (language: "en" | "de" | "ar") =>
  [...new Set(Object.values(dictionaryOf(language)).flat().join(""))].join("");

const usual = Dimensions.get("window");
const setLetters = (fontScale: number) => act(() => Dimensions.set({ window: { ...usual, fontScale } }));
afterEach(() => setLetters(1));

/** Texts and fields of every size, with all that may stand in them. */
function drawEverySize(): { name: string; letters: string }[] {
  // Without the name of the Arabic language, which would draw all of it in the Arabic face.
  const latin = [...lettersOf("en"), ...lettersOf("de")]
    .filter((letter) => !containsArabicScript(letter))
    .join("");
  const arabic = lettersOf("ar");
  const variants = Object.keys(TEXT_STYLES.en) as (keyof typeof TEXT_STYLES.en)[];
  const sizes = Object.keys(TEXT_STYLES.num) as (keyof typeof TEXT_STYLES.num)[];
  const drawn = [
    ...variants.flatMap((variant) =>
      [latin, arabic].map((letters) => ({
        name: `${variant} ${letters === latin ? "en" : "ar"}`,
        letters,
        draw: (testID: string) => (
          <Text testID={testID} variant={variant}>
            {letters}
          </Text>
        ),
      })),
    ),
    ...sizes.map((size) => ({
      name: `figure ${size}`,
      letters: "0123456789,.%+−–:",
      draw: (testID: string) => <Num testID={testID} size={size} />,
    })),
    ...(["en", "ar"] as const).flatMap((language) =>
      ["text-14", "text-16", "font-bold text-22"].map((className) => ({
        name: `field ${className} ${language}`,
        letters: language === "ar" ? arabic : latin,
        draw: (testID: string) => (
          <FieldInput testID={testID} style={inputTextStyleFor(language, className)} />
        ),
      })),
    ),
    {
      name: "poster",
      letters: arabic,
      draw: (testID: string) => (
        <PlatformText
          testID={testID}
          style={{
            fontFamily: "NotoKufiArabic-ExtraBold",
            fontSize: 36,
            lineHeight: arabicLineHeight(36),
          }}
        />
      ),
    },
  ];
  render(
    <View>
      {drawn.map(({ name, draw }) => (
        <Fragment key={name}>{draw(name)}</Fragment>
      ))}
    </View>,
  );
  return drawn;
}

test.each([1, 1.3])("no line height cuts a letter, with letters at %d", (fontScale) => {
  setLetters(fontScale);
  const cut = drawEverySize().flatMap(({ name, letters }) => {
    const { props } = screen.getByTestId(name);
    const { size, lineHeight } = drawnLetters(props);
    const { fontFamily = "" } = StyleSheet.flatten<TextStyle>(props.style);
    // Tolerates an overflow of a quarter of a point, which nobody can see.
    return lineHeight + 0.5 < size * leastLineHeight(letters, fontFamily)
      ? [`${name}: ${fontFamily} ${size}/${lineHeight}`]
      : [];
  });
  expect(cut).toEqual([]);
});

test("large letters grow evenly, as far as their text allows", () => {
  setLetters(1.3);
  const style = { fontSize: 20, lineHeight: 30, letterSpacing: 2 };
  render(
    <>
      <PlatformText testID="all" style={style} />
      <PlatformText testID="some" style={style} maxFontSizeMultiplier={1.2} />
      <PlatformText testID="none" style={style} allowFontScaling={false} />
      <FieldInput testID="field" style={style} />
    </>,
  );
  const drawn = ["all", "some", "none", "field"].map((name) => drawnLetters(screen.getByTestId(name).props));
  expect(drawn).toEqual([
    { size: 26, lineHeight: 39, letterSpacing: 2.6 },
    { size: 24, lineHeight: 36, letterSpacing: 2.4 },
    { size: 20, lineHeight: 30, letterSpacing: 2 },
    { size: 26, lineHeight: 39, letterSpacing: 2.6 },
  ]);
});

test("a weight becomes a face", () => {
  expect(fontFamilyFor("ar", 800)).toBe("NotoKufiArabic-Bold");
  expect(fontFamilyFor("ar", 499)).toBe("NotoKufiArabic-Regular");
  expect(fontFamilyFor("en", 700)).toBe("Outfit-SemiBold");
  expect(fontFamilyFor("en", 300)).toBe("Outfit-Regular");
});

test.each([
  [{}, "Outfit-Medium", 14, 0],
  [{ className: "text-28" }, "Outfit-SemiBold", 28, 0],
  [{ className: "text-36" }, "Outfit-SemiBold", 44, -0.5],
  [{ className: "text-36", size: "md" }, "Outfit-SemiBold", 20, 0],
] as const)("figures %j", (request, fontFamily, fontSize, letterSpacing) => {
  expect(numberStyleFor(request)).toMatchObject({ fontFamily, fontSize, letterSpacing });
});

test("Arabic letters are found in texts and lists, not in other values", () => {
  expect([["a", ["ب"]], "ﻼ", 5, ["a", { x: "ب" }], null].map(containsArabicScript)).toEqual([
    true,
    true,
    false,
    false,
    false,
  ]);
});

test("an Arabic text that begins with other letters is marked to run right to left", () => {
  const marked = ["Sara سجّلت", ["Oats", " و", 2], "\u200e+5 كغ"];
  const others = ["5 كغ", "مع Sara", "Sara", "+12%", undefined];
  expect([...marked, ...others].filter((content) => rightToLeftMarkFor(content))).toEqual(marked);
});

test("a sentence that begins with an Arabic name is marked to run left to right", () => {
  const marked = ["سارة has logged a workout", ["سارة", " · ", "Client"]];
  const others = ["سارة", "Sara", "Hi سارة", "سارة · 5", "شكراً على app", undefined];
  expect([...marked, ...others].filter((content) => leftToRightMarkFor(content))).toEqual(marked);
});

test("a value without a unit stands alone", () => {
  expect(formatWithUnit(72, "kg")).toBe("72\u2009kg");
  expect(formatWithUnit(72, "")).toBe("72");
});
