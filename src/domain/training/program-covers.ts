import type { TextKey } from "@/i18n/translate";

export interface CoverIcon {
  /** As it is stored with a program or a day. */
  src: string;
  labelKey: TextKey;
}

/** The pictures that a program or a day can have. */
export const COVER_ICONS: readonly CoverIcon[] = [
  { src: "/exercises/filter/dumbel.png", labelKey: "exercises.equipment.dumbbell" },
  { src: "/exercises/filter/ic_barbell_equipment.png", labelKey: "exercises.equipment.barbell" },
  { src: "/exercises/filter/kettlebell.png", labelKey: "exercises.equipment.kettlebell" },
  { src: "/exercises/filter/ic_bodyweight.png", labelKey: "exercises.equipment.body weight" },
  { src: "/exercises/filter/band.png", labelKey: "exercises.equipment.band" },
  { src: "/exercises/filter/cable.png", labelKey: "exercises.equipment.cable" },
  { src: "/exercises/filter/rope.png", labelKey: "exercises.equipment.rope" },
  { src: "/exercises/filter/ez_barbell.png", labelKey: "exercises.equipment.ez barbell" },
  { src: "/exercises/filter/trap_bar.png", labelKey: "exercises.equipment.trap bar" },
  { src: "/exercises/filter/power_sled.png", labelKey: "exercises.equipment.power sled" },
  { src: "/exercises/filter/suspension.png", labelKey: "exercises.equipment.suspension" },
  { src: "/exercises/filter/stability_ball.png", labelKey: "exercises.equipment.stability ball" },
  { src: "/exercises/filter/cardio.svg", labelKey: "exercises.bodyParts.cardio" },
  { src: "/musculature/front.svg", labelKey: "coach.plans.allGroups" },
  { src: "/exercises/filter/chip_chest.svg", labelKey: "exercises.bodyParts.chest" },
  { src: "/exercises/filter/chip_back.svg", labelKey: "exercises.bodyParts.back" },
  { src: "/exercises/filter/chip_shoulders.svg", labelKey: "exercises.bodyParts.shoulders" },
  { src: "/exercises/filter/biceps.svg", labelKey: "exercises.muscles.biceps" },
  { src: "/exercises/filter/chip_triceps.svg", labelKey: "exercises.muscles.triceps" },
  { src: "/exercises/filter/abs.svg", labelKey: "exercises.muscles.abdominals" },
  { src: "/exercises/filter/quadriceps.svg", labelKey: "exercises.muscles.quadriceps" },
  { src: "/exercises/filter/hamstrings.svg", labelKey: "exercises.muscles.hamstrings" },
  { src: "/exercises/filter/calves.svg", labelKey: "exercises.muscles.calves" },
  { src: "/exercises/filter/hips.svg", labelKey: "exercises.muscles.glutes" },
];
