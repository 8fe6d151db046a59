import type { ReactNode } from "react";
import { findActivityById } from "@/domain/day/activities";
import {
  backLogSheet,
  closeLogSheetAfter,
  type FoodRoute,
  isInFront,
  type LogSheetRoute,
  type LogSheetStep,
  pushLogSheet,
  replaceLogSheet,
} from "@/frame/log-sheet-routes";
import { requestStartWorkout } from "@/frame/start-workout";
import type { TextKey } from "@/i18n/translate";
import { FoodLogCreateBody } from "@/nutrition/food-log/FoodLogCreateBody";
import { FoodLogQuickMacroBody } from "@/nutrition/food-log/FoodLogQuickMacroBody";
import { FoodLogRecentsBody } from "@/nutrition/food-log/FoodLogRecentsBody";
import { FoodLogSearchBody } from "@/nutrition/food-log/FoodLogSearchBody";
import { ActivityLogBody } from "./ActivityLogBody";
import { ActivitySearchBody } from "./ActivitySearchBody";
import { FeelSheetBody } from "./FeelSheetBody";
import { FoodLogScanBody, StorageSheetBody } from "./lazy-steps";
import { MenuStep, type MenuTargets } from "./MenuStep";
import { OnceAllowed } from "./OnceAllowed";

export interface StepContext extends MenuTargets {
  hasCoach: boolean;
  canLogFood: boolean;
  canUseAiFoodLog: boolean;
}

interface Step<Name extends LogSheetStep> {
  title: TextKey;
  /** A sheet as high as the step, a full one in which the step scrolls by itself, or the whole screen. */
  container: "sheet" | "full sheet" | "page";
  logsFood: Name extends FoodRoute["k"] ? true : false;
  body: (route: LogSheetRoute<Name>, context: StepContext) => ReactNode;
}

/** Closes the sheet after a response, unless another step is open by then. */
const closes = (route: LogSheetRoute) => () => closeLogSheetAfter(route);
const foodProps = (route: FoodRoute) => ({ slot: route.slot || undefined, onDone: closes(route) });

/** The steps of the quick-log sheet. */
export const STEPS: { readonly [Name in LogSheetStep]: Step<Name> } = {
  menu: {
    title: "app.logSheet.menu.title",
    container: "sheet",
    logsFood: false,
    body: ({ only }, context) => <MenuStep only={only} {...context} />,
  },
  feel: {
    title: "app.logSheet.feel.title",
    container: "sheet",
    logsFood: false,
    body: (route, { hasCoach, onTellCoach }) => (
      <FeelSheetBody hasCoach={hasCoach} onTellCoach={onTellCoach} onSaved={closes(route)} />
    ),
  },
  water: { title: "app.logSheet.water.title", container: "sheet", logsFood: false, body: () => null },
  activity: {
    title: "mobile.activityTitle",
    container: "full sheet",
    logsFood: false,
    body: (route) => (
      <ActivitySearchBody
        initialQuery={route.initialQuery}
        onPick={({ id }, initialQuery) => {
          replaceLogSheet({ ...route, initialQuery });
          pushLogSheet({ k: "activity.log", activityId: id });
        }}
        onStartWorkout={(routine, dayIndex) => isInFront(route) && requestStartWorkout(routine, dayIndex)}
      />
    ),
  },
  "activity.log": {
    title: "app.logSheet.activity.logTitle",
    container: "sheet",
    logsFood: false,
    body: (route) => {
      const activity = findActivityById(route.activityId);
      return activity && <ActivityLogBody activity={activity} onSaved={closes(route)} />;
    },
  },
  "log.ai": {
    title: "app.logSheet.log.aiTitle",
    container: "full sheet",
    logsFood: true,
    body: (route, { canUseAiFoodLog }) => (
      <OnceAllowed isAllowed={canUseAiFoodLog}>
        <FoodLogScanBody
          {...foodProps(route)}
          mode={route.mode}
          initialCapture={Boolean(route.capture)}
          initialListen={Boolean(route.listen)}
          onInitialActionStarted={() => replaceLogSheet({ ...route, capture: false, listen: false })}
          onSwitchToVoice={() => replaceLogSheet({ ...route, mode: "voice", capture: false, listen: true })}
          onSlotChange={(slot) => replaceLogSheet({ ...route, slot })}
          onCancel={backLogSheet}
        />
      </OnceAllowed>
    ),
  },
  "log.search": {
    title: "app.logSheet.log.searchTitle",
    container: "page",
    logsFood: true,
    body: (route, { canUseAiFoodLog }) => (
      <FoodLogSearchBody
        {...foodProps(route)}
        initialQuery={route.initialQuery}
        initialFilters={route.initialFilters}
        selectedFood={route.selectedFood}
        canUseAiFoodLog={canUseAiFoodLog}
        onSelectFood={(selectedFood, initialQuery, initialFilters) =>
          replaceLogSheet({ ...route, selectedFood, initialQuery, initialFilters })
        }
        onLeave={(initialQuery, initialFilters) =>
          replaceLogSheet({ ...route, initialQuery, initialFilters })
        }
        onSlotChange={(slot) => replaceLogSheet({ ...route, slot })}
      />
    ),
  },
  "log.recents": {
    title: "app.logSheet.log.recentsTitle",
    container: "page",
    logsFood: true,
    body: (route) => <FoodLogRecentsBody {...foodProps(route)} />,
  },
  "log.quick": {
    title: "app.logSheet.log.quickTitle",
    container: "page",
    logsFood: true,
    body: (route) => <FoodLogQuickMacroBody {...foodProps(route)} />,
  },
  "log.create": {
    title: "app.createFood.title",
    container: "page",
    logsFood: true,
    body: (route) => (
      <FoodLogCreateBody {...foodProps(route)} initialName={route.initialName} barcode={route.barcode} />
    ),
  },
  library: { title: "app.sheet.srTitle", container: "sheet", logsFood: false, body: () => null },
  storage: {
    title: "app.logSheet.storage.title",
    container: "sheet",
    logsFood: false,
    body: () => <StorageSheetBody />,
  },
};

export const isFoodRoute = (route: LogSheetRoute): route is FoodRoute => STEPS[route.k].logsFood;

/** A single food search among the steps makes all of them fill the screen. */
export const fillsScreen = (stack: readonly LogSheetRoute[]): boolean =>
  stack.some(({ k }) => STEPS[k].container === "page");
