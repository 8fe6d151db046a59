import { existsSync } from "node:fs";
import { resolve } from "node:path";
import { LOCAL_IMAGE_ASSETS } from "./local-image-assets";
import { parsedDrawing } from "./parsed-drawing";
import { SVG_SOURCES } from "./svg-sources";

// Plans on the server name their covers by these words, and screens name the rest: none may go or change.
const DRAWINGS = `
  /cardIcons/ calo protein carbs fat day train progress more
  /exercises/filter/ abs biceps calves cardio chip_back chip_chest chip_shoulders chip_triceps forearms
    hamstrings hips neck quadriceps
  /musculature/ front
  /onboarding/ gender-female gender-male mascot-stand mascot-wave mascot-cheer mascot-flex
    food-fork_and_knife_with_plate_1F37D food-leafy_green_1F96C food-avocado_1F951 food-sushi_1F363
    food-meat_on_bone_1F356 food-egg_1F95A food-sandwich_1F96A food-shallow_pan_of_food_1F958
    food-cooking_1F373 food-green_salad_1F957`;
const EQUIPMENT = `
  /exercises/filter/ band cable dumbel ez_barbell ic_barbell_equipment ic_bodyweight kettlebell power_sled rope
    stability_ball suspension trap_bar`;

const keysOf = (list: string, ending: string) => {
  let folder = "";
  return list
    .trim()
    .split(/\s+/)
    .flatMap((word) => {
      if (!word.startsWith("/")) return [`${folder}${word}${ending}`];
      folder = word;
      return [];
    });
};

test("has every picture that plans and screens name", () => {
  expect(Object.keys(SVG_SOURCES).sort()).toEqual(keysOf(DRAWINGS, ".svg").sort());
  expect(Object.keys(LOCAL_IMAGE_ASSETS).sort()).toEqual(keysOf(EQUIPMENT, ".png").sort());
  for (const key of keysOf(EQUIPMENT, ".png")) {
    const file = key.replace("/exercises/filter/", "assets/images/exercise-filter/");
    expect(existsSync(resolve(__dirname, "../../..", file))).toBe(true);
  }
});

test.each(Object.entries(SVG_SOURCES))("%s can be drawn beside all others", (_, text) => {
  expect(parsedDrawing(text)?.children.length).toBeGreaterThan(0);
  // Ids would clash in browsers, where all drawings share one document, and recolouring doesn't change styles.
  expect(text).not.toMatch(/\b(id|style|class|href)=|url\(/);
  // A number that a drawing script failed to work out.
  expect(text).not.toMatch(/NaN|undefined|null/);
});
