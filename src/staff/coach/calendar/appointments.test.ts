import type { Appointment } from "@/domain/records";
import {
  appointmentsByDay,
  canBeCancelled,
  canBeCompleted,
  countWithin,
  dateKey,
  editedFields,
  formOf,
  startOfSlot,
  toAppointment,
} from "./appointments";

const at = (day: number, hour: number, rest: Partial<Appointment> = {}): Appointment => ({
  id: `${day}/${hour}`,
  scheduledAt: new Date(2026, 2, day, hour).toISOString(),
  ...rest,
});

test("defaults for missing fields: an hour online, scheduled, with a dash for the client", () => {
  expect(toAppointment(at(5, 7))).toMatchObject({
    client: "—",
    type: "online",
    duration: 60,
    status: "scheduled",
    date: new Date(2026, 2, 5),
    time: "07:00",
  });
});

test("appointments are grouped by day and sorted by time, without those with an unreadable date", () => {
  const lost = { id: "lost", scheduledAt: "soon", status: "pending" };
  const rows = [at(5, 14), at(5, 9, { status: "pending" }), at(6, 0), lost, at(5, 14, { id: "second" })];
  const appointments = rows.map(toAppointment);
  const idsOn = (day: Date) =>
    appointmentsByDay(appointments)
      .get(dateKey(day))
      ?.map(({ id }) => id);
  expect(idsOn(new Date(2026, 2, 5, 23))).toEqual(["5/9", "5/14", "second"]);
  expect(idsOn(new Date(2026, 2, 6))).toEqual(["6/0"]);
  expect(idsOn(new Date(2026, 1, 5))).toBeUndefined();
  expect(countWithin(appointments, new Date(2026, 2, 5), new Date(2026, 2, 6))).toEqual({
    all: 3,
    pending: 1,
  });
  expect(countWithin(appointments, new Date(0), new Date(2100, 0))).toEqual({ all: 4, pending: 1 });
});

test.each([
  ["scheduled", 12, true, true],
  ["scheduled", 13, false, true],
  ["pending", 9, false, true],
  ["cancelled", 9, false, false],
  ["completed", 9, false, false],
])("at noon, a %s appointment at %p o'clock can be completed: %p, cancelled: %p", (...expected) => {
  const [status, hour, completable, cancellable] = expected;
  const appointment = toAppointment(at(5, hour, { status }));
  expect(canBeCompleted(appointment, new Date(2026, 2, 5, 12).getTime())).toBe(completable);
  expect(canBeCancelled(appointment)).toBe(cancellable);
});

test("an edit keeps the latest values of untouched fields", () => {
  const latest = at(7, 18, { status: "cancelled", sessionType: "in_person" });
  expect(editedFields(latest, { type: "follow_up" })).toEqual({
    scheduledAt: latest.scheduledAt,
    sessionType: "follow_up",
    status: "cancelled",
  });
  expect(editedFields(latest, { time: "19:30", status: "scheduled" })).toEqual({
    scheduledAt: new Date(2026, 2, 7, 19, 30).toISOString(),
    sessionType: "in_person",
    status: "scheduled",
  });
  expect(formOf(toAppointment({ ...latest, sessionType: "sauna" as never })).type).toBe("online");
});

test.each([
  ["09:30-12:00", "09:30"],
  [" 9 - 12", "09:00"],
  ["18:00", "18:00"],
  ["24:00-25:00", null],
  ["in the morning", null],
])("the span %p begins at %p", (slot, time) => {
  expect(startOfSlot(slot)).toBe(time);
});
