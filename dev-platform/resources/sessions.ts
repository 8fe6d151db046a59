import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { Appointment as SharedAppointment } from "@/domain/records";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, signedIn, wrapped } from "../app";
import { type News, notify } from "../notify";
import { count, type FieldsOf, text } from "../shapes";
import type { Row, Store } from "../store";

const TYPES = ["online", "in_person", "consultation", "follow_up"] as const;
const STATUSES = ["scheduled", "pending", "cancelled", "completed"] as const;

export type Appointment = Row & {
  coachId: string;
  clientId: string;
  scheduledAt: string;
  duration: number;
  sessionType: (typeof TYPES)[number];
  status: (typeof STATUSES)[number];
  notes?: string;
};

export const appointmentsOf = (store: Store) => store.table<Appointment>("appointments");

const changeSchema = z.object({
  scheduledAt: z.iso.datetime().optional(),
  sessionType: z.enum(TYPES).optional(),
  status: z.enum(STATUSES).optional(),
  duration: z.number().int().positive().optional(),
  notes: z.string().optional(),
} satisfies FieldsOf<SharedAppointment, "clientId" | "client" | "coach"> & Record<"notes", z.ZodType>);

const bookingSchema = changeSchema.extend({ coachId: text, clientId: text, scheduledAt: z.iso.datetime() });

const endOf = ({ scheduledAt, duration }: Appointment) => Date.parse(scheduledAt) + duration * 60_000;

const isMoved = (before: Appointment, after: Appointment) =>
  Date.parse(before.scheduledAt) !== Date.parse(after.scheduledAt);

const CANCELLED: News = {
  type: "appointment_cancelled",
  title: "Appointment cancelled",
  body: "A session won't take place.",
};

/** Cancels the future appointments of a client and a coach who have parted; those that have begun stay. */
export function cancelFutureAppointments(store: Store, clientId: string, coachId: string): void {
  const appointments = appointmentsOf(store);
  const coming = appointments.filter(
    (one) =>
      one.clientId === clientId &&
      one.coachId === coachId &&
      (one.status === "scheduled" || one.status === "pending") &&
      Date.parse(one.scheduledAt) > Date.now(),
  );
  for (const { id } of coming) {
    appointments.update(id, { status: "cancelled" });
    for (const person of [clientId, coachId]) notify(store, person, CANCELLED);
  }
}

/** The notification for a change, or null if it needs none. */
function newsOf(before: Appointment, after: Appointment): News | null {
  const isNew = (status: Appointment["status"]) => after.status === status && before.status !== status;
  if (isNew("cancelled")) return CANCELLED;
  if (after.status === "cancelled") return null;
  if (isMoved(before, after))
    return { type: "appointment_rescheduled", title: "Appointment moved", body: "A session has a new time." };
  if (isNew("scheduled"))
    return { type: "appointment_confirmed", title: "Appointment confirmed", body: "A session is confirmed." };
  return null;
}

/** What is still to come, the soonest first; then what is over, the latest first. */
function soonestFirst(a: Appointment, b: Appointment): number {
  const now = Date.now();
  const [isOver, isOtherOver] = [endOf(a) < now, endOf(b) < now];
  if (isOver !== isOtherOver) return isOver ? 1 : -1;
  return (isOver ? -1 : 1) * a.scheduledAt.localeCompare(b.scheduledAt);
}

export function registerSessions({ api, store, accounts }: Platform): void {
  const appointments = appointmentsOf(store);
  const { readingOf, subjectOf } = createAccess({ store });

  const withNames = (appointment: Appointment) => ({
    ...appointment,
    client: { id: appointment.clientId, name: accounts.get(appointment.clientId)?.name },
    coach: { id: appointment.coachId, name: accounts.get(appointment.coachId)?.name },
  });

  const refuseIfTaken = (wanted: Appointment) => {
    const taken = appointments.find(
      (other) =>
        other.id !== wanted.id &&
        other.coachId === wanted.coachId &&
        other.status !== "cancelled" &&
        Date.parse(other.scheduledAt) < endOf(wanted) &&
        Date.parse(wanted.scheduledAt) < endOf(other),
    );
    if (taken) refuse(409, "This time is already booked", "SLOT_TAKEN");
  };

  /** Notifies the other side. */
  const notifyOfChange = (me: string, before: Appointment, after: Appointment) => {
    const news = newsOf(before, after);
    if (news) notify(store, me === after.clientId ? after.coachId : after.clientId, news);
  };

  const change = (c: Request, changes: Partial<Appointment>) => {
    const me = signedIn(c);
    const before = found(appointments.get(c.req.param("id") ?? ""), "Session");
    // Coaches keep their calendar in order even after a client has left.
    if (before.coachId !== me) subjectOf(c, before.clientId);
    const after = { ...before, ...changes };
    const isNewThere = isMoved(before, after) || before.status === "cancelled";
    if (isNewThere && after.status !== "cancelled") refuseIfTaken(after);
    notifyOfChange(me, before, after);
    return c.json(wrapped(withNames(appointments.put(after))));
  };

  api.get("/sessions", (c) => {
    const me = signedIn(c);
    const {
      clientId,
      coachId,
      limit = 50,
    } = queryOf(
      c,
      z.object({ clientId: text.optional(), coachId: text.optional(), limit: count.optional() }),
    );
    if (coachId && coachId !== me) refuse(403, "This calendar is not yours", "FORBIDDEN");
    const [seen] = readingOf(c, clientId);
    const list = appointmentsOf(seen)
      .filter((one) => (clientId ? one.clientId === clientId : one.clientId === me || one.coachId === me))
      .filter((one) => !coachId || one.coachId === coachId)
      .sort(soonestFirst);
    return c.json(wrapped(list.slice(0, limit).map(withNames)));
  });

  api.post("/sessions", async (c) => {
    const body = await bodyOf(c, bookingSchema);
    const me = signedIn(c);
    subjectOf(c, body.clientId);
    const status = body.status ?? (me === body.clientId ? "pending" : "scheduled");
    const appointment: Appointment = {
      duration: 60,
      sessionType: "online",
      ...body,
      status,
      id: randomUUID(),
    };
    refuseIfTaken(appointment);
    notify(store, me === body.clientId ? body.coachId : body.clientId, {
      type: "appointment_scheduled",
      title: "New appointment",
      body: "A session has been booked.",
    });
    return c.json(wrapped(withNames(appointments.put(appointment))), 201);
  });

  api.put("/sessions/:id", async (c) => change(c, await bodyOf(c, changeSchema)));
  api.put("/sessions/:id/complete", (c) => change(c, { status: "completed" }));
}
