// Written by scripts/artwork/build.mjs.
import band from "@assets/images/exercise-filter/band.png";
import cable from "@assets/images/exercise-filter/cable.png";
import dumbel from "@assets/images/exercise-filter/dumbel.png";
import ez_barbell from "@assets/images/exercise-filter/ez_barbell.png";
import ic_barbell_equipment from "@assets/images/exercise-filter/ic_barbell_equipment.png";
import ic_bodyweight from "@assets/images/exercise-filter/ic_bodyweight.png";
import kettlebell from "@assets/images/exercise-filter/kettlebell.png";
import power_sled from "@assets/images/exercise-filter/power_sled.png";
import rope from "@assets/images/exercise-filter/rope.png";
import stability_ball from "@assets/images/exercise-filter/stability_ball.png";
import suspension from "@assets/images/exercise-filter/suspension.png";
import trap_bar from "@assets/images/exercise-filter/trap_bar.png";

/** Pictures of equipment, packaged with the app, by the names under which plans store them. */
export const LOCAL_IMAGE_ASSETS: Readonly<Record<string, number>> = {
  "/exercises/filter/band.png": band,
  "/exercises/filter/cable.png": cable,
  "/exercises/filter/dumbel.png": dumbel,
  "/exercises/filter/ez_barbell.png": ez_barbell,
  "/exercises/filter/ic_barbell_equipment.png": ic_barbell_equipment,
  "/exercises/filter/ic_bodyweight.png": ic_bodyweight,
  "/exercises/filter/kettlebell.png": kettlebell,
  "/exercises/filter/power_sled.png": power_sled,
  "/exercises/filter/rope.png": rope,
  "/exercises/filter/stability_ball.png": stability_ball,
  "/exercises/filter/suspension.png": suspension,
  "/exercises/filter/trap_bar.png": trap_bar,
};
