import { randomUUID } from "node:crypto";
import { peopleOf } from "./people";
import type { Row, Store, Table } from "./store";

/** A client's request to be coached by somebody. */
export type Match = Row & {
  coachId: string;
  clientId: string;
  status: "PENDING" | "ACCEPTED" | "MATCHED" | "DECLINED";
  createdAt: string;
};

/** The requests, first synced with the clients' records: asking a coach, accepting and declining change only those. */
export function matchesOf(store: Store): Table<Match> {
  const table = store.table<Match>("coachMatches");
  const clients = peopleOf(store);
  const waiting = (one: Match) => one.status === "PENDING";
  for (const { id, clientId, coachId } of table.filter(waiting)) {
    const client = clients.get(clientId);
    if (client?.coachId === coachId) table.update(id, { status: "ACCEPTED" });
    else if (client?.requestedCoachId !== coachId) table.update(id, { status: "DECLINED" });
  }
  for (const { id: clientId, requestedCoachId: coachId } of clients.all()) {
    if (!coachId || table.find((one) => waiting(one) && one.clientId === clientId)) continue;
    const createdAt = new Date().toISOString();
    table.put({ id: randomUUID(), coachId, clientId, status: "PENDING", createdAt });
  }
  return table;
}
