import { clear, createStore } from "@/data/device/stores";
import {
  calendarSessionKey,
  readCalendarAddedSessionKeys,
  rememberCalendarAddedSession,
} from "./calendar-sessions";

test("the last fifty appointments added to the calendar are known, each once for its time", async () => {
  await clear(createStore("korvane-calendar-added", "sessions"));
  for (let day = 0; day < 51; day++)
    await rememberCalendarAddedSession({ id: "s", scheduledAt: String(day) });
  await rememberCalendarAddedSession({ id: "s", scheduledAt: "3" });
  await rememberCalendarAddedSession({ scheduledAt: "3" });
  const keys = await readCalendarAddedSessionKeys();
  expect([keys.length, keys[0], keys.at(-1)]).toEqual([50, "s:50", "s:1"]);
  expect(calendarSessionKey({ id: "s" })).toBe("s:");
});
