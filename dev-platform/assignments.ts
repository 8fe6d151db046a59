import type { Accounts } from "./accounts";
import { peopleOf } from "./people";
import type { Row, Store, Table } from "./store";
import { workoutTable } from "./workouts";

/** A coaching relationship; one that has ended stays as "inactive". */
export type Assignment = Row & {
  coachId: string;
  clientId: string;
  status: "active" | "paused" | "inactive" | "pending";
  followUpIntervalDays: number | null;
  createdAt: string;
  /** A former client who asks the coach again. */
  isFormer?: boolean;
};

const isCurrent = ({ status }: Assignment) => status === "active" || status === "paused";

/**
 * The coaching relationships, first synced with the clients' records: accepting a request, ending a coaching or giving
 * a client a coach changes only those.
 */
export function assignmentsOf(store: Store): Table<Assignment> {
  const table = store.table<Assignment>("assignments");
  const clients = peopleOf(store).filter(({ role }) => role === "client");
  for (const { id: clientId, coachId, requestedCoachId } of clients) {
    for (const one of table.filter((row) => row.clientId === clientId)) {
      if (isCurrent(one) && one.coachId !== coachId) table.update(one.id, { status: "inactive" });
      if (one.status === "pending" && one.coachId !== requestedCoachId) {
        if (one.isFormer && one.coachId !== coachId) table.update(one.id, { status: "inactive" });
        else table.remove(one.id);
      }
    }
    const wanted = coachId ?? requestedCoachId;
    if (!wanted) continue;
    const id = `assignment-${wanted}-${clientId}`;
    const known = table.get(id);
    const status = coachId ? "active" : "pending";
    if (known && (known.status === status || (coachId && isCurrent(known)))) continue;
    const createdAt = new Date().toISOString();
    const isFormer = known !== undefined;
    table.put({
      id,
      coachId: wanted,
      clientId,
      followUpIntervalDays: null,
      createdAt,
      ...known,
      status,
      isFormer,
    });
  }
  return table;
}

const DAY_MS = 86_400_000;

/** How many of a client's workouts in 30 days are completed; the period ended `ended` days ago. */
export function adherenceOf(store: Store, clientId: string, ended = 0) {
  const until = Date.now() - ended * DAY_MS;
  const due = workoutTable(store).filter(({ clientId: whose, workoutDate }) => {
    const at = Date.parse(workoutDate);
    return whose === clientId && at <= until && at > until - 30 * DAY_MS;
  });
  const workoutsCompleted = due.filter(({ isCompleted }) => isCompleted).length;
  return {
    workoutsCompleted,
    workoutsTotal: due.length,
    complianceRate: due.length > 0 ? Math.round((workoutsCompleted / due.length) * 100) : null,
  };
}

/** A client's row in a list, with the coaching relationship that it is about. */
export function clientRow(store: Store, accounts: Accounts, clientId: string, coaching?: Assignment) {
  const { name, username, email, phone = null, image = null } = accounts.get(clientId) ?? {};
  return {
    id: clientId,
    name,
    username,
    email,
    phone,
    image,
    assignmentId: coaching?.id,
    assignmentStatus: coaching?.status,
    followUpIntervalDays: coaching?.followUpIntervalDays ?? null,
    // Only the present coach and the company see how the client trains.
    ...((!coaching || isCurrent(coaching)) && adherenceOf(store, clientId)),
  };
}
