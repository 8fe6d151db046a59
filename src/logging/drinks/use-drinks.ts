import { type DayChange, type DrinkAmount, newDrink, takenBack } from "@/domain/day/drink-changes";
import { type DrinkEntryRow, drinkLabelKey, hydrationDrink } from "@/domain/day/drinks";
import type { DrinkEntry } from "@/domain/day/records";
import { isSavedOffline } from "@/hooks/core/outbox-row";
import { useHealthDay, useUpsertDailyLog } from "@/hooks/day/daily-logs";
import { lastUndo } from "@/hooks/last-undo";
import { useI18n } from "@/i18n/provider";
import { now } from "@/platform/clock";
import { randomId } from "@/platform/random";
import { type DayKey, useToday } from "@/platform/today";
import { toast } from "@/ui/notices/toast";

const UNDO_MS = 7000;
/** A further drink takes the place of the one before: over a day they would pile up. */
const NOTICE = "drink";
const tellOfDrink = lastUndo();

let lastMoment = 0;

/** A drink bears the moment of its tap as its name, so no two have the same. */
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
 * Every change of a day's drinks goes through here. It shows at once and names its own drink, never a total or a list:
 * those are formed when it is sent, so that no tap overwrites another one, or what another phone has logged.
 */
export function useDrinks() {
  const { t } = useI18n();
  const { mutateAsync } = useUpsertDailyLog();
  // The first drink of a day is added to the water that the health platform has counted. So that is read before the
  // tap, without drawing anything again.
  useHealthDay(useToday(), { notifyOnChangeProps: [] });

  const write = (date: DayKey, change: DayChange) =>
    mutateAsync({ ...change, date, idempotencyKey: randomId("idem") });

  /** Says how it went and offers "Undo". After the message a failure is thrown all the same: a dialog then stays open. */
  const log = async (date: DayKey, change: DayChange, undo: DayChange, onUndo?: () => void) => {
    const takeBack = () => void write(date, undo).then(onUndo, tellFailedUndo);
    const tellFailedUndo = () =>
      toast.error(t("app.day.undoError"), {
        id: NOTICE,
        duration: UNDO_MS,
        action: { label: t("offline.retry"), onClick: takeBack },
      });
    const tell = (answer: unknown, onClick: () => void) =>
      toast.success(t(isSavedOffline(answer) ? "offline.queuedToast" : "app.dialog.logCount.saved"), {
        id: NOTICE,
        description: t(drinkLabelKey(change.drinkLog ? hydrationDrink(change.drinkLog.id).id : "coffee")),
        duration: UNDO_MS,
        action: { label: t("app.day.undo"), onClick },
      });
    try {
      return await tellOfDrink(write(date, change), { takeBack, tell });
    } catch (error) {
      toast.error(t("app.dialog.logCount.saveError"));
      throw error;
    }
  };

  const edit = (date: DayKey, row: DrinkEntryRow, to: DrinkAmount | null) =>
    mutateAsync({ date, drinkEdit: { drink: entryOf(row), to } });

  return {
    logDrink: (date: DayKey, amount: DrinkAmount, onUndo?: () => void) => {
      const drinkLog = newDrink(amount, nextMoment());
      return log(date, { drinkLog }, { drinkLog: takenBack(drinkLog) }, onUndo);
    },
    logCups: (date: DayKey, cups: number) => log(date, { addedCups: cups }, { addedCups: -cups }),
    /** These three say nothing by themselves. The day is the one whose list showed the drink. */
    changeDrink: edit,
    removeDrink: (date: DayKey, row: DrinkEntryRow) => edit(date, row, null),
    putBackDrink: (date: DayKey, row: DrinkEntryRow) => edit(date, row, row),
  };
}
