import { type LogSheetRoute, openLogSheet } from "@/frame/log-sheet-routes";
import { Button } from "@/ui/Button";
import { Case, useBenchValue, useCalls } from "@/ui/workbench/Case";
import { LogSheetHost } from "../LogSheetHost";

const STEPS: Readonly<Record<string, LogSheetRoute>> = {
  menu: { k: "menu" },
  "water and weight": { k: "menu", only: ["water", "weight"] },
  feel: { k: "feel" },
  activity: { k: "activity" },
  "log activity": { k: "activity.log", activityId: "walk" },
  search: { k: "log.search", slot: "lunch" },
  "recent foods": { k: "log.recents", slot: "lunch" },
  water: { k: "water" },
  library: { k: "library" },
};

/** The quick-log sheet as the client's tabs mount it. Its steps need somebody who is signed in. */
export default function LogSheetBench() {
  const calls = useCalls();
  const [hasCoach, setHasCoach] = useBenchValue(false, "hasCoach");
  const [canLogFood, setCanLogFood] = useBenchValue(true, "canLogFood");
  return (
    <Case name="sheet" className="flex-row flex-wrap gap-8">
      {Object.entries(STEPS).map(([name, route]) => (
        <Button key={name} variant="tonal" onPress={() => openLogSheet(route)}>
          {name}
        </Button>
      ))}
      <Button variant="outlined" onPress={() => setHasCoach(!hasCoach)}>
        coach
      </Button>
      <Button variant="outlined" onPress={() => setCanLogFood(!canLogFood)}>
        food
      </Button>
      <LogSheetHost
        hasCoach={hasCoach}
        canLogFood={canLogFood}
        canUseAiFoodLog
        shell={{ patch: calls("patch"), openLogCount: calls("openLogCount"), goTab: calls("goTab") }}
        onTellCoach={calls("onTellCoach")}
        onLogHydration={calls("onLogHydration")}
        onLogWeight={calls("onLogWeight")}
      />
    </Case>
  );
}
