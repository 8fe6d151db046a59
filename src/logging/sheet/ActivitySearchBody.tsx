import { useDeferredValue, useState } from "react";
import { readRecentActivityIds } from "@/data/device/recent-activities";
import { type Activity, findActivityById } from "@/domain/day/activities";
import type { Routine } from "@/domain/training/records";
import { useRoutineStart } from "@/hooks/training/routine-start";
import { useTodaysPlan } from "@/hooks/training/todays-plan";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { Text } from "@/ui/Text";
import { TextField } from "@/ui/TextField";
import { TodaysPlanCard } from "@/ui/TodaysPlanCard";
import { ActivitySection } from "./ActivitySection";
import { searchActivities } from "./activity-names";

type OnPick = (activity: Activity) => void;
type OnStartWorkout = (routine: Routine, dayIndex: number | null) => void;

/** About what fits on the screen: the rest of a list is rendered afterwards, with lower priority. */
const AT_FIRST = 6;

function TodaysPlan({ onStart }: { onStart: OnStartWorkout }) {
  const plan = useTodaysPlan();
  const { start, startingId } = useRoutineStart((routine) => onStart(routine, plan?.dayIndex ?? null));
  if (!plan) return null;
  return <TodaysPlanCard {...plan} isStarting={startingId !== null} onPress={() => start(plan.routine)} />;
}

function RecentActivities({ onPick }: { onPick: OnPick }) {
  const { t } = useI18n();
  const [activities] = useState(() => readRecentActivityIds().flatMap((id) => findActivityById(id) ?? []));
  if (activities.length === 0) return null;
  return (
    <ActivitySection title={t("app.logSheet.activity.recent")} activities={activities} onPick={onPick} />
  );
}

function FoundActivities({ query, onPick }: { query: string; onPick: OnPick }) {
  const { t, locale } = useI18n();
  const isWhole = useDeferredValue(true, false);
  const found = searchActivities(query, locale);
  if (found.length === 0)
    return (
      <Text tone="secondary" className="py-24 text-center text-15">
        {t("app.logSheet.activity.empty")}
      </Text>
    );
  return (
    <ActivitySection
      title={t("app.logSheet.activity.all")}
      activities={isWhole ? found : found.slice(0, AT_FIRST)}
      onPick={onPick}
    />
  );
}

interface ActivitySearchBodyProps {
  initialQuery?: string;
  /** Opens an activity; `query` is what was searched until then. */
  onPick: (activity: Activity, query: string) => void;
  onStartWorkout: OnStartWorkout;
}

/** Finds an activity by its name. Without a query it suggests likely ones. */
export function ActivitySearchBody({ initialQuery = "", onPick, onStartWorkout }: ActivitySearchBodyProps) {
  const { t } = useI18n();
  const [query, setQuery] = useState(initialQuery);
  // The typed text is shown at once, the list follows with lower priority.
  const searched = useDeferredValue(query);
  const isEmpty = query.trim() === "";
  const pick: OnPick = (activity) => onPick(activity, query);

  return (
    <SheetScroll className="flex-1" contentContainerClassName="gap-20 pb-16">
      <TextField
        search
        value={query}
        onChangeText={setQuery}
        placeholder={t("app.logSheet.activity.searchPlaceholder")}
        accessibilityLabel={t("app.logSheet.activity.searchPlaceholder")}
        startAdornment={<Icon n="ph-magnifying-glass" s={20} className="text-ink-2" />}
        autoCorrect={false}
        returnKeyType="search"
      />
      {isEmpty ? (
        <>
          <TodaysPlan onStart={onStartWorkout} />
          <RecentActivities onPick={pick} />
        </>
      ) : null}
      <FoundActivities query={searched} onPick={pick} />
    </SheetScroll>
  );
}
