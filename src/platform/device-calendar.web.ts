/** The browser has no calendar to write to. */
export const isDeviceCalendarAvailable = (): boolean => false;

export const addEventToDeviceCalendar = async (): Promise<"saved" | "canceled" | "error"> => "error";
