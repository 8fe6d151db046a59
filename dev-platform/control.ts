import type { HttpBindings } from "@hono/node-server";
import type { Account, Accounts, NewAccount, ResetLink } from "./accounts";
import type { Identity } from "./id-tokens";
import type { Row, Store } from "./store";
import type { Fault, JournalEntry, RequestFilter, Traffic } from "./traffic";

/** Control API for tests, the same in-process and over HTTP (see control-client.ts). */
export type PlatformControl = {
  /** Makes requests fail or wait; returns the id for `clearFaults`. */
  fault: (fault: Fault) => Promise<string>;
  clearFaults: (id?: string) => Promise<void>;
  /** The requests to "/api" and for pictures so far, oldest first. */
  requests: (filter?: RequestFilter) => Promise<JournalEntry[]>;
  clearRequests: () => Promise<void>;
  /** Ends a person's sessions now; people are named by id, e-mail address or user name. */
  endSessions: (who: string) => Promise<number>;
  addUser: (user: NewAccount) => Promise<Account>;
  /** An ID token as Google or Apple would issue for this person. */
  mintIdToken: (identity: Identity) => Promise<string>;
  twoFactorCode: (who: string) => Promise<string>;
  /** The secret behind these codes, for an authenticator app. */
  twoFactorSecret: (who: string) => Promise<string>;
  resetLinks: () => Promise<ResetLink[]>;
  /** The records of a table, as the server holds them. */
  records: (table: string) => Promise<Row[]>;
  putRecord: (change: { table: string; row: Row }) => Promise<void>;
  /** Restores the initial data, and clears faults and journal. */
  reset: () => Promise<void>;
};

type Parts = { store: Store; accounts: Accounts; traffic: Traffic };

export function createControl({ store, accounts, traffic }: Parts): PlatformControl {
  const start = store.asText();
  return {
    fault: async (fault) => traffic.addFault(fault),
    clearFaults: async (id) => traffic.clearFaults(id),
    requests: async (filter) => traffic.requests(filter),
    clearRequests: async () => traffic.clearJournal(),
    endSessions: async (who) => accounts.endSessions(who),
    addUser: async (user) => accounts.add(user),
    mintIdToken: async (identity) => accounts.mintIdToken(identity),
    twoFactorCode: (who) => accounts.twoFactorCode(who),
    twoFactorSecret: (who) => accounts.twoFactorSecret(who),
    resetLinks: async () => accounts.resetLinks,
    records: async (table) => store.table(table).all(),
    putRecord: async ({ table, row }) => void store.table(table).put(row),
    reset: async () => {
      traffic.clearFaults();
      traffic.clearJournal();
      accounts.resetLinks.length = 0;
      store.load(start);
    },
  };
}

const isLoopback = (address = "") => /^(::ffff:)?127\.|^::1$/.test(address);

/** Whether the caller is a program on this machine, or a page of the platform itself, not of another origin. */
function isLocalCaller(request: Request, { incoming }: HttpBindings): boolean {
  const { origin, hostname } = new URL(request.url);
  const page = request.headers.get("origin");
  return (
    isLoopback(incoming.socket.remoteAddress) &&
    /^(127\.0\.0\.1|localhost|\[::1\])$/.test(hostname) &&
    (!page || page === origin)
  );
}

/** POST "/__control/<operation>" with the argument as JSON. */
export async function answerControl(
  control: PlatformControl,
  request: Request,
  env: HttpBindings,
): Promise<Response> {
  const name = new URL(request.url).pathname.split("/")[2] ?? "";
  if (request.method !== "POST" || !isLocalCaller(request, env))
    return Response.json({ error: "Not allowed" }, { status: 403 });
  if (!Object.hasOwn(control, name))
    return Response.json({ error: `No such operation: ${name}` }, { status: 404 });
  try {
    const text = await request.text();
    const operation = control[name as keyof PlatformControl] as (argument?: unknown) => Promise<unknown>;
    return Response.json({ result: await operation(text ? JSON.parse(text) : undefined) });
  } catch (error) {
    return Response.json({ error: String(error) }, { status: 400 });
  }
}
