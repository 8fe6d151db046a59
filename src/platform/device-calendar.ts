import { blockRestartUntilReturn } from "./lifecycle/restart-block";

export interface CalendarEvent {
  title: string;
  startDate: Date;
  endDate: Date;
  notes?: string;
  location?: string;
}

type Calendar = Pick<typeof import("expo-calendar/legacy"), "createEventInCalendarAsync">;

let loaded: Calendar | null | undefined;

/** Loaded at its first use: older builds lack the native module, and still have to start. */
function calendar(): Calendar | null {
  if (loaded !== undefined) return loaded;
  try {
    loaded = require("expo-calendar/legacy") as Calendar;
  } catch {
    loaded = null;
  }
  return loaded;
}

export const isDeviceCalendarAvailable = (): boolean =>
  typeof calendar()?.createEventInCalendarAsync === "function";

/**
 * Opens the phone's own editor, filled in. Android doesn't tell whether the event was kept there, so coming back
 * counts as saved; it takes no reminder either.
 */
export async function addEventToDeviceCalendar(
  event: CalendarEvent,
): Promise<"saved" | "canceled" | "error"> {
  const editor = calendar();
  if (!editor) return "error";
  blockRestartUntilReturn();
  try {
    const answer = await editor.createEventInCalendarAsync({ ...event, alarms: [{ relativeOffset: -30 }] });
    return answer?.action === "canceled" || answer?.action === "deleted" ? "canceled" : "saved";
  } catch (error) {
    console.error("[calendar] add event failed:", error instanceof Error ? error.message : error);
    return "error";
  }
}
