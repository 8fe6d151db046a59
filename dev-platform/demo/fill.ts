import type { Platform } from "../app";
import { foodsOf, productsOf } from "../foods";
import { createMedia } from "../media";
import { profilesOf } from "../resources/nutrition";
import { exercisesOf, favoriteExercisesOf } from "../training";
import { DEMO_ACCOUNTS, DEMO_PASSWORD } from "./accounts";
import { fillAiContext } from "./ai-context";
import { type Change, fillHealth, fillMeasurements, fillPhotos } from "./body";
import { fillBusiness } from "./business";
import { momentBefore } from "./calendar";
import { fillChats } from "./chats";
import { fillClients } from "./clients";
import { fillCoachSupplements } from "./coach-supplements";
import { fillCoaches } from "./coaches";
import { fillCoaching } from "./coaching";
import { fillCompany } from "./company";
import { EXERCISES } from "./exercises";
import { FOODS } from "./foods";
import { fillMealPlan, fillPlanCases, fillTemplates, followMealPlan } from "./meal-plans";
import { fillDays, fillLibrary } from "./nutrition";
import { beatBests, fillCoachedWeek, fillOwnTraining, varyDay } from "./own-training";
import { PRODUCTS } from "./products";
import { fillOwnRecipe } from "./recipes";
import { fillSchedule } from "./schedule";
import { fillConsole } from "./superadmin";
import { fillProgram, fillWorkouts } from "./training";

const WITH_PORTRAIT = ["user-jonas", "user-sara", "user-daniel"];

const LEANER: Change = {
  shoulders: [11, 11],
  chest: [11.6, 10.6],
  waist: [11.4, 8.7],
  hips: [13, 11.4],
  arms: [3.3, 2.8],
  legs: [6, 5.2],
};
const STRONGER: Change = {
  shoulders: [12.4, 14.4],
  chest: [12, 13.8],
  waist: [10.8, 10.1],
  hips: [11, 11],
  arms: [3.1, 3.9],
  legs: [5, 5.6],
};

const TARGETS = { mealsPerDay: 3, snacksPerDay: 1, targetSteps: 9000 };

/** What a new platform starts with. */
export async function fillWithDemoData({
  store,
  accounts,
}: Pick<Platform, "store" | "accounts">): Promise<void> {
  const media = createMedia(store);
  for (const { title: _title, ...account } of DEMO_ACCOUNTS) {
    const image = WITH_PORTRAIT.includes(account.id)
      ? media.keepMotif({ personId: account.id, kind: "portrait" })
      : undefined;
    await accounts.add({ createdAt: momentBefore(300, 9), ...account, image, password: DEMO_PASSWORD });
  }
  exercisesOf(store).replaceAll(EXERCISES);
  for (const exerciseId of ["exercise-dumbbell-goblet-squat", "exercise-pull-up", "exercise-plank"]) {
    favoriteExercisesOf(store).put({ id: `user-mia:${exerciseId}`, userId: "user-mia", exerciseId });
  }
  foodsOf(store).replaceAll(FOODS);
  productsOf(store).replaceAll(PRODUCTS);
  fillLibrary(store);
  fillOwnRecipe(store, "user-mia");

  profilesOf(store).replaceAll([
    {
      ...TARGETS,
      id: "user-mia",
      gender: "female",
      ageYears: 31,
      heightCm: 168,
      weightKg: 62,
      goal: "maintenance",
      activityLevel: "intermediate",
      targetCalories: 2050,
      targetProteinG: 120,
      targetCarbsG: 230,
      targetFatG: 70,
    },
    {
      ...TARGETS,
      id: "user-jonas",
      gender: "male",
      ageYears: 38,
      heightCm: 183,
      weightKg: 82,
      goal: "muscleGain",
      activityLevel: "intermediate",
      targetCalories: 2700,
      targetProteinG: 170,
      targetCarbsG: 310,
      targetFatG: 85,
    },
    {
      ...TARGETS,
      id: "user-noah",
      gender: "male",
      ageYears: 27,
      heightCm: 178,
      weightKg: 74,
      goal: "maintenance",
      activityLevel: "beginner",
    },
  ]);

  const own = fillProgram(store, {
    id: "program-mia",
    title: "Strong at home",
    template: "dumbbellFullBody",
    createdById: "user-mia",
    cover: "/exercises/filter/dumbel.png",
  });
  fillProgram(store, {
    id: "program-public",
    title: "Upper and lower body",
    template: "upperLower",
    createdById: "user-daniel",
    review: "published",
  });
  const coached = fillProgram(store, {
    id: "program-jonas",
    title: "Upper and lower body",
    template: "upperLower",
    createdById: "user-sara",
    assignedToId: "user-jonas",
    cover: "/exercises/filter/ic_barbell_equipment.png",
  });
  varyDay(store, "program-mia-day-2");
  fillOwnTraining(store, "user-mia");
  fillWorkouts(store, "user-mia", own, 104);
  beatBests(store, "user-mia");
  fillWorkouts(store, "user-jonas", coached, 46);

  fillDays(store, "user-mia", 90, true);
  fillDays(store, "user-jonas", 60);
  fillDays(store, "user-noah", 5);
  fillMeasurements(store, "user-mia", { from: 68, to: 62, height: 168 });
  fillMeasurements(store, "user-jonas", { from: 78, to: 82.4, height: 183 });
  fillPhotos(store, "user-mia", LEANER);
  fillPhotos(store, "user-jonas", STRONGER);
  fillHealth(store, "user-mia", { steps: 4210, activeCalories: 180 }, true);
  fillHealth(store, "user-jonas", { steps: 6380, activeCalories: 310 });
  fillMealPlan(store, "user-jonas", "user-sara");
  followMealPlan(store, "user-jonas", 60);
  fillTemplates(store, "user-sara");
  fillCoachSupplements(store);
  fillPlanCases(store);
  fillCoachedWeek(store, "user-ida", "user-daniel");
  fillCoaching(store);
  await fillCoaches({ store, accounts });
  await fillClients({ store, accounts });
  await fillCompany({ store, accounts });
  fillBusiness(store);
  fillSchedule(store);
  fillChats(store);
  fillConsole(store);
  fillAiContext(store);
}
