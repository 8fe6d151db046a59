import type { Food } from "@/domain/nutrition/records";
import type { LogSheetRoute } from "@/frame/log-sheet-routes";
import type { TextKey } from "@/i18n/translate";
import type { LogMenuAction } from "../log-menu-actions";

/** A step with the parameters that the sheet knows. */
export interface StepRoute extends LogSheetRoute {
  /** Of the menu: the only actions to offer. */
  only?: readonly LogMenuAction["id"][];
  activityId?: string;
  mode?: "scan" | "voice";
  capture?: boolean;
  listen?: boolean;
  initialQuery?: string;
  selectedFood?: Food | null;
  initialName?: string;
}

const TITLES: Readonly<Record<string, TextKey>> = {
  menu: "app.logSheet.menu.title",
  feel: "app.logSheet.feel.title",
  water: "app.logSheet.water.title",
  activity: "mobile.activityTitle",
  "activity.log": "app.logSheet.activity.logTitle",
  "log.ai": "app.logSheet.log.aiTitle",
  "log.search": "app.logSheet.log.searchTitle",
  "log.recents": "app.logSheet.log.recentsTitle",
  "log.quick": "app.logSheet.log.quickTitle",
  "log.create": "app.createFood.title",
  storage: "app.logSheet.storage.title",
};

const FOOD = ["log.ai", "log.search", "log.recents", "log.quick", "log.create"];
const ON_A_PAGE = ["log.search", "log.recents", "log.quick", "log.create"];
const FULL_HEIGHT = ["log.ai", "log.search", "log.recents", "activity"];

/** The food that a search step shows in place of its list. */
export const openFoodOf = (route?: StepRoute): Food | null =>
  (route?.k === "log.search" && route.selectedFood) || null;

export const titleKeyOf = (route?: StepRoute): TextKey =>
  openFoodOf(route) ? "foodSearch.addFood" : (TITLES[route?.k ?? ""] ?? "app.sheet.srTitle");

export const isFoodStep = (route?: StepRoute): boolean => FOOD.includes(route?.k ?? "");

/** One search for food anywhere among the steps, and all of them take the whole screen. */
export const takesThePage = (stack: readonly StepRoute[]): boolean =>
  stack.some(({ k }) => ON_A_PAGE.includes(k));

/** Whether a step stands at full height and scrolls by itself. */
export const isFullHeight = (route?: StepRoute): boolean =>
  FULL_HEIGHT.includes(route?.k ?? "") && !openFoodOf(route);
