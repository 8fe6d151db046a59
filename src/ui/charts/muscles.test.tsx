import { render, screen } from "@testing-library/react-native";
import { Path } from "react-native-svg";
import { I18nProvider } from "@/i18n/provider";
import { MUSCULATURE_SHAPES } from "../artwork/musculature-shapes";
import { ThemeProvider } from "../theme/ThemeProvider";
import { semanticColor } from "../theme/tokens";
import { figureHeight } from "./BodyCard";
import { type BodyView, MuscleMap } from "./MuscleMap";
import type { MuscleStates } from "./MuscleShape";

const STATES: MuscleStates = {
  chest: { bucket: "fatigued" },
  back: { bucket: "moderate" },
  waist: { bucket: "fresh" },
  neck: { bucket: "idle" },
};
const GREY = "#123456";

/** The colours in which a muscle group is painted. */
function coloursOf(view: BodyView, group: string, restedFill?: string) {
  render(
    <I18nProvider>
      <ThemeProvider>
        <MuscleMap view={view} muscleStates={STATES} restedFill={restedFill} />
      </ThemeProvider>
    </I18nProvider>,
  );
  const fills = screen.UNSAFE_getAllByType(Path).map(({ props }) => props.fill);
  return new Set(fills.filter((_, index) => MUSCULATURE_SHAPES[view][index]?.group === group));
}

test.each([
  ["front", "chest", undefined, semanticColor("recovery-recovering")],
  ["back", "back", undefined, semanticColor("recovery-partial")],
  ["front", "waist", undefined, semanticColor("recovery-rested")],
  ["front", "upper legs", undefined, semanticColor("muscle-base")],
  ["front", "chest", GREY, semanticColor("recovery-recovering")],
  ["front", "waist", GREY, GREY],
  ["front", "upper legs", GREY, GREY],
  ["front", "neck", GREY, semanticColor("muscle-base")],
] as const)("from the %s, the muscle '%s' with %s for rested ones is %s", (view, group, rested, colour) => {
  expect(coloursOf(view, group, rested)).toEqual(new Set([colour]));
});

test.each([
  [900, null, 400],
  [900, 200, 400],
  [900, 600, 200],
  [700, 300, 250],
])("in a window %s high, a figure that begins at %s is %s high", (window, top, height) => {
  expect(figureHeight(window, top)).toBe(height);
});
