import { offlineTextOr } from "@/data/device/failure-text";
import { type DayChange, type DrinkAmount, newDrink, reversedDrink } from "@/domain/day/drink-changes";
import { type DrinkEntryRow, drinkLabelKey, hydrationDrink } from "@/domain/day/drinks";
import type { DrinkEntry } from "@/domain/day/records";
import { useHealthDay, useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { type DayKey, useToday } from "@/platform/today";
import { isSavedOffline } from "@/sync/queued-write-result";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 7000;
/** One id for all notices, so that each replaces the one before: over a day they would pile up. */
const NOTICE = "drink";
const tellOfDrink = lastUndo();

let lastMoment = 0;

/** The timestamp identifies a drink, so it has to be unique. */
function nextMoment(): string {
  lastMoment = Math.max(now(), lastMoment + 1);
  return new Date(lastMoment).toISOString();
}

const entryOf = ({ id, liters, option, cups, loggedAt }: DrinkEntryRow): DrinkEntry => ({
  id,
  liters,
  ...(loggedAt && { loggedAt }),
  ...(option && { option }),
  ...(cups > 0 && { cups }),
});

/**
 * All changes to a day's drinks go through here. Each is an optimistic update of a single drink, never of a total or a
 * list: those are computed when it is sent, so that no tap overwrites another one, or what another phone has logged.
 */
export function useDrinks() {
  const { t } = useI18n();
  const { mutateAsync } = useUpsertDailyLog();
  // Prefetches the water counted by the health platform, to which the first drink of a day is added. It triggers no
  // rerender.
  useHealthDay(useToday(), { notifyOnChangeProps: [] });

  const write = (date: DayKey, change: DayChange) =>
    mutateAsync({ ...change, date, idempotencyKey: randomId("idem") });

  /** Reports the result, with "Undo". An error is reported and thrown again, so that a dialog stays open. */
  const log = async (date: DayKey, change: DayChange, undo: DayChange, onUndo?: () => void) => {
    const takeBack = () => void write(date, undo).then(onUndo, tellFailedUndo);
    const tellFailedUndo = () =>
      toast.error(t("app.day.undoError"), {
        id: NOTICE,
        duration: UNDO_MS,
        action: { label: t("offline.retry"), onClick: takeBack },
      });
    const tell = (answer: unknown, onClick: () => void) => {
      const isQueued = isSavedOffline(answer);
      toast.success(t(isQueued ? "offline.queuedToast" : "app.dialog.logCount.saved"), {
        id: NOTICE,
        // Beside "Undo", the message for a queued drink needs both lines.
        description: isQueued
          ? undefined
          : t(drinkLabelKey(change.drinkLog ? hydrationDrink(change.drinkLog.id).id : "coffee")),
        duration: UNDO_MS,
        action: { label: t("app.day.undo"), onClick },
      });
    };
    try {
      return await tellOfDrink(write(date, change), { takeBack, tell });
    } catch (error) {
      toast.error(offlineTextOr(error as Error, t("app.dialog.logCount.saveError")));
      throw error;
    }
  };

  const edit = (date: DayKey, row: DrinkEntryRow, to: DrinkAmount | null) =>
    mutateAsync({ date, drinkEdit: { drink: entryOf(row), to } });

  return {
    logDrink: (date: DayKey, amount: DrinkAmount, onUndo?: () => void) => {
      const drinkLog = newDrink(amount, nextMoment());
      return log(date, { drinkLog }, { drinkLog: reversedDrink(drinkLog) }, onUndo);
    },
    logCups: (date: DayKey, cups: number) => log(date, { addedCups: cups }, { addedCups: -cups }),
    /** These three show no notices. `date` is the day whose list showed the drink. */
    changeDrink: edit,
    removeDrink: (date: DayKey, row: DrinkEntryRow) => edit(date, row, null),
    putBackDrink: (date: DayKey, row: DrinkEntryRow) => edit(date, row, row),
  };
}
