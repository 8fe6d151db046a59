import { nextAppointment } from "./next-appointment";

const FETCHED = Date.parse("2026-05-06T12:00:00Z");
const MINUTE = 60_000;
const WEEK = 7 * 24 * 60;

const at = (id: string, minutes: number, status = "scheduled") => ({
  id,
  status,
  scheduledAt: new Date(FETCHED + minutes * MINUTE).toISOString(),
});

test.each([
  ["began 59 minutes before the list came", [at("a", -59)], "a"],
  ["began 61 minutes before", [at("a", -61)], undefined],
  ["a week later to the minute", [at("a", WEEK)], "a"],
  ["a minute after that", [at("a", WEEK + 1)], undefined],
  ["the earliest counts, of equal ones the first", [at("a", 90), at("b", 30), at("c", 30)], "b"],
  [
    "cancelled and done ones don't",
    [at("a", 5, "cancelled"), at("b", 6, "completed"), at("c", 7, "pending")],
    "c",
  ],
  ["one without a time", [{ id: "a", status: "scheduled", scheduledAt: null }], undefined],
])("%s", (_, appointments, id) => {
  expect(nextAppointment(appointments, FETCHED)?.id).toBe(id);
});
