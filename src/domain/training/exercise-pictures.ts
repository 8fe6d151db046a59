import type { Exercise } from "./records";

// Paths on the server's origin.

// Ready for use: no screen needs it yet.
export const ALL_MUSCLES_ICON = "/musculature/front.svg";

const FILTER_PICTURES = "/exercises/filter";

export const BODY_PART_ICONS: ReadonlyMap<string, string> = new Map([
  ["back", `${FILTER_PICTURES}/chip_back.svg`],
  ["cardio", `${FILTER_PICTURES}/cardio.svg`],
  ["chest", `${FILTER_PICTURES}/chip_chest.svg`],
  ["core", `${FILTER_PICTURES}/abs.svg`],
  ["legs", `${FILTER_PICTURES}/quadriceps.svg`],
  ["lower arms", `${FILTER_PICTURES}/forearms.svg`],
  ["lower legs", `${FILTER_PICTURES}/calves.svg`],
  ["neck", `${FILTER_PICTURES}/neck.svg`],
  ["shoulders", `${FILTER_PICTURES}/chip_shoulders.svg`],
  ["upper arms", `${FILTER_PICTURES}/biceps.svg`],
  ["upper legs", `${FILTER_PICTURES}/quadriceps.svg`],
  ["waist", `${FILTER_PICTURES}/abs.svg`],
]);

export const EQUIPMENT_ICONS: ReadonlyMap<string, string> = new Map([
  ["band", `${FILTER_PICTURES}/band.png`],
  ["barbell", `${FILTER_PICTURES}/ic_barbell_equipment.png`],
  ["body weight", `${FILTER_PICTURES}/ic_bodyweight.png`],
  ["body_weight", `${FILTER_PICTURES}/ic_bodyweight.png`],
  ["cable", `${FILTER_PICTURES}/cable.png`],
  ["cardio", `${FILTER_PICTURES}/cardio.svg`],
  ["dumbbell", `${FILTER_PICTURES}/dumbel.png`],
  ["ez barbell", `${FILTER_PICTURES}/ez_barbell.png`],
  ["ez_barbell", `${FILTER_PICTURES}/ez_barbell.png`],
  ["kettlebell", `${FILTER_PICTURES}/kettlebell.png`],
  ["power sled", `${FILTER_PICTURES}/power_sled.png`],
  ["power_sled", `${FILTER_PICTURES}/power_sled.png`],
  ["rope", `${FILTER_PICTURES}/rope.png`],
  ["stability ball", `${FILTER_PICTURES}/stability_ball.png`],
  ["stability_ball", `${FILTER_PICTURES}/stability_ball.png`],
  ["suspension", `${FILTER_PICTURES}/suspension.png`],
  ["trap bar", `${FILTER_PICTURES}/trap_bar.png`],
  ["trap_bar", `${FILTER_PICTURES}/trap_bar.png`],
]);

// Glyphs for equipment without a picture.
export const EQUIPMENT_ICON_NAMES: ReadonlyMap<string, string> = new Map([
  ["assisted", "ph-lifebuoy"],
  ["leverage_machine", "ph-sliders-horizontal"],
  ["machine", "ph-gear-six"],
  ["medicine ball", "ph-circle"],
  ["smith_machine", "ph-rows"],
]);

type Value = string | null | undefined;

export const bodyPartIcon = (bodyPart: Value): string | null => BODY_PART_ICONS.get(bodyPart ?? "") ?? null;

export const equipmentIcon = (equipment: Value): string | null =>
  EQUIPMENT_ICONS.get(equipment ?? "") ?? null;

export const equipmentIconName = (equipment: Value): string =>
  EQUIPMENT_ICON_NAMES.get(equipment ?? "") ?? "ph-barbell";

/** The still picture that the server keeps beside each of its own exercise animations. */
export function exerciseStillFromAnimation(path: unknown): string | null {
  const name = typeof path === "string" ? /^\/exercises\/videos\/(.+)\.gif$/.exec(path)?.[1] : undefined;
  return name ? `/exercises/images/${name}.jpg` : null;
}

type Pictured = Pick<Exercise, "imageUrl" | "gifUrl"> | null | undefined;

/** The picture for lists and cards: a still one wherever there is one. */
export const exerciseThumbnail = (exercise: Pictured): string | null =>
  exercise?.imageUrl || exerciseStillFromAnimation(exercise?.gifUrl) || exercise?.gifUrl || null;

/** The picture for an exercise's own page: the moving one first. */
export const exerciseAnimation = (exercise: Pictured): string | null =>
  exercise?.gifUrl || exercise?.imageUrl || null;
