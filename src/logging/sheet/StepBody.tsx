import { findActivityById } from "@/domain/day/activities";
import {
  backLogSheet,
  closeLogSheet,
  closeLogSheetAfter,
  isInFront,
  pushLogSheet,
  replaceLogSheet,
} from "@/frame/log-sheet-routes";
import { resolveFoodLogSlot } from "@/frame/meal-slot-by-clock";
import { requestStartWorkout } from "@/frame/start-workout";
import { FoodLogCreateBody } from "@/nutrition/food-log/FoodLogCreateBody";
import { FoodLogQuickMacroBody } from "@/nutrition/food-log/FoodLogQuickMacroBody";
import { FoodLogRecentsBody } from "@/nutrition/food-log/FoodLogRecentsBody";
import { FoodLogSearchBody } from "@/nutrition/food-log/FoodLogSearchBody";
import { ActivityLogBody } from "./ActivityLogBody";
import { ActivitySearchBody } from "./ActivitySearchBody";
import { FeelSheetBody } from "./FeelSheetBody";
import { LogSheetMenu } from "./LogSheetMenu";
import { FoodLogScanBody, StorageSheetBody } from "./later-steps";
import { OnceAllowed } from "./OnceAllowed";
import { isFoodStep, type StepRoute } from "./step-route";

/** What the shell hands to the sheet: what the client may do, and the ways to what lies outside of it. */
export interface LogSheetProps {
  hasCoach?: boolean;
  canLogFood?: boolean;
  canUseAiFoodLog?: boolean;
  onTellCoach?: () => void;
  onLogHydration?: () => void;
  onLogWeight?: () => void;
}

interface StepBodyProps extends LogSheetProps {
  stack: readonly StepRoute[];
}

/** Leaves the sheet for something that opens elsewhere. */
const leaveFor = (open: () => void) => () => {
  closeLogSheet();
  open();
};

export function StepBody({
  stack,
  hasCoach = false,
  canLogFood = true,
  canUseAiFoodLog = true,
  onTellCoach,
  onLogHydration,
  onLogWeight,
}: StepBodyProps) {
  const route = stack.at(-1);
  if (!route) return null;
  // It may take a while, and by then another step may be open.
  const close = () => closeLogSheetAfter(route);
  const food = { slot: route.slot || undefined, onDone: close };
  const change = (changes: Partial<StepRoute>) => replaceLogSheet({ ...route, ...changes });

  const pick = (picked: StepRoute) => {
    if (isFoodStep(picked) && !canLogFood) return;
    if (picked.k === "log.ai" && !canUseAiFoodLog) return;
    if (picked.k === "water" && onLogHydration) leaveFor(onLogHydration)();
    else if (picked.k === "weight" && onLogWeight) leaveFor(onLogWeight)();
    else pushLogSheet(isFoodStep(picked) ? { ...picked, slot: resolveFoodLogSlot(picked.slot) } : picked);
  };

  switch (route.k) {
    case "menu":
      return (
        <LogSheetMenu
          only={route.only}
          canLogFood={canLogFood}
          hasCoach={hasCoach}
          onPick={pick}
          onMessages={onTellCoach && leaveFor(onTellCoach)}
        />
      );
    case "feel":
      return <FeelSheetBody hasCoach={hasCoach} onTellCoach={onTellCoach} onSaved={close} />;
    case "activity":
      return (
        <ActivitySearchBody
          onPick={({ id }) => pushLogSheet({ k: "activity.log", activityId: id })}
          onStartWorkout={(routine, dayIndex) => isInFront(route) && requestStartWorkout(routine, dayIndex)}
        />
      );
    case "activity.log": {
      const activity = findActivityById(route.activityId);
      return activity && <ActivityLogBody activity={activity} onSaved={close} />;
    }
    case "log.search":
      return (
        <FoodLogSearchBody
          {...food}
          initialQuery={route.initialQuery}
          selectedFood={route.selectedFood}
          canUseAiFoodLog={canUseAiFoodLog}
          onSelectFood={(selectedFood, query) =>
            change({ selectedFood, initialQuery: query ?? route.initialQuery })
          }
          onLeave={(initialQuery) => change({ initialQuery })}
          onSlotChange={(slot) => change({ slot })}
        />
      );
    case "log.ai":
      return (
        <OnceAllowed isAllowed={canUseAiFoodLog}>
          <FoodLogScanBody
            {...food}
            mode={route.mode}
            initialCapture={Boolean(route.capture)}
            initialListen={Boolean(route.listen)}
            onInitialActionStarted={() => change({ capture: false, listen: false })}
            onSwitchToVoice={() => change({ mode: "voice", capture: false, listen: true })}
            onSlotChange={(slot) => change({ slot })}
            onCancel={stack.length > 1 ? backLogSheet : closeLogSheet}
          />
        </OnceAllowed>
      );
    case "log.recents":
      return <FoodLogRecentsBody {...food} />;
    case "log.quick":
      return <FoodLogQuickMacroBody {...food} />;
    case "log.create":
      return <FoodLogCreateBody {...food} initialName={route.initialName} />;
    case "storage":
      return <StorageSheetBody />;
    default:
      return null;
  }
}
