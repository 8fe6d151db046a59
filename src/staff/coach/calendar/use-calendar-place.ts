import { useState } from "react";
import { buildWeekDayKeys, fromIsoDate, mondayFirstIndex, shiftedDate, toIsoDate } from "@/domain/dates";
import { type DayKey, useToday } from "@/platform/today";

const CELLS = 42;

const monthOf = (day: Date, months = 0) => new Date(day.getFullYear(), day.getMonth() + months, 1);

/** Six whole weeks, in which every month has room. */
function cellsOf(month: Date): Date[] {
  const first = shiftedDate(month, -mondayFirstIndex(month));
  return Array.from({ length: CELLS }, (_, index) => shiftedDate(first, index));
}

/** Where in time the calendar stands: a chosen day, and the week or the month around it. */
export function useCalendarPlace() {
  const todayKey = useToday();
  /** Null follows today, also after midnight. */
  const [chosen, setChosen] = useState<DayKey | null>(null);
  /** Months that the grid is away from the chosen day's. */
  const [turned, setTurned] = useState(0);
  const [isMonthOpen, setIsMonthOpen] = useState(false);

  const today = fromIsoDate(todayKey);
  const selected = fromIsoDate(chosen ?? todayKey);
  const viewMonth = monthOf(selected, turned);
  const weekDays = buildWeekDayKeys(selected);
  const [monday = selected] = weekDays;

  const show = (day: DayKey | null) => {
    setChosen(day);
    setTurned(0);
  };
  const turn = (periods: 1 | -1) => {
    if (isMonthOpen) setTurned(turned + periods);
    else show(toIsoDate(shiftedDate(selected, 7 * periods)));
  };

  return {
    today,
    selected,
    viewMonth,
    isMonthOpen,
    weekDays,
    monthCells: isMonthOpen ? cellsOf(viewMonth) : [],
    /** From the first day in view until before this one. */
    range: isMonthOpen
      ? { from: viewMonth, until: monthOf(viewMonth, 1) }
      : { from: monday, until: shiftedDate(monday, 7) },
    /** Goes to a day and leaves strip or grid open. */
    show,
    select: (day: Date) => {
      show(toIsoDate(day));
      setIsMonthOpen(false);
    },
    showToday: () => show(null),
    showNext: () => turn(1),
    showPrevious: () => turn(-1),
    toggleMonth: () => setIsMonthOpen(!isMonthOpen),
  };
}
