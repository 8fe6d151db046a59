import {
  notifyManager,
  type Query,
  type QueryCacheNotifyEvent,
  type QueryClient,
  type QueryKey,
} from "@tanstack/react-query";
import { type KeyPattern, keyMatches } from "./key-match";

// A change that a person made does not overwrite the cached value: it lies on top of it until the server has
// answered. So a refusal takes back this one change, and what came from the server meanwhile stays.

/** Changes one cached value. It gets undefined where nothing was read yet, and may leave it so. */
export type Patch<Value = unknown> = (value: Value | undefined, key: QueryKey) => Value | undefined;

/** What a write may do to the cache: say which entries it changes, and how. */
export interface CacheEditor {
  update<Value = unknown>(pattern: KeyPattern, patch: Patch<Value>): void;
}

interface Part {
  pattern: KeyPattern;
  patch: Patch;
}

/** One person's change under way. */
export interface Change {
  parts: Part[];
  /** It waits in the queue for a connection: what is read meanwhile shows beneath it. */
  waiting: boolean;
}

interface Entry {
  /** The value without the changes that lie on top; undefined until it has been read. */
  beneath: unknown;
  /** What the server accepted, and when, before the entry was ever read. It stays on top until the first answer. */
  accepted: { parts: Part[]; at: number }[];
  /** What the entry shows. */
  shown: unknown;
  /** When, in steps of `clock`, the last fetch began and the last write on it ended. */
  fetchBegan: number;
  writeEnded: number;
}

type Edit = (cache: CacheEditor) => void;

const layersOf = new WeakMap<QueryClient, ChangeLayers>();

/** The changes that lie on a query cache. */
export function changesOn(client: QueryClient): ChangeLayers {
  const layers = layersOf.get(client) ?? new ChangeLayers(client);
  layersOf.set(client, layers);
  return layers;
}

class ChangeLayers {
  private readonly client: QueryClient;
  private readonly entries = new WeakMap<Query, Entry>();
  private changes: Change[] = [];
  /** What is to be read again as soon as no write on it is under way. */
  private readonly due = new Set<Query>();
  private clock = 0;
  private laying = false;
  /** How many series of writes are under way. */
  private series = 0;
  private catchingUp: ReturnType<typeof setTimeout> | undefined;

  constructor(client: QueryClient) {
    this.client = client;
    client.getQueryCache().subscribe((event) => this.follow(event));
  }

  /** Shows a change at once, in every entry that it concerns, also in those read later. */
  lay(edit: Edit, { waiting = false } = {}): Change {
    const change: Change = { parts: partsOf(edit), waiting };
    this.layAll([change]);
    return change;
  }

  /** The same for many at once: each entry is drawn once, not once for each change. */
  layWaiting(edits: readonly Edit[]): Change[] {
    const changes = edits.map((edit): Change => ({ parts: partsOf(edit), waiting: true }));
    this.layAll(changes);
    return changes;
  }

  /** Shows a change while a job makes it true; a failure takes it back. */
  async during<Answer>(
    edit: Edit,
    job: () => Promise<Answer>,
    saved?: (cache: CacheEditor, answer: Answer) => void,
  ): Promise<Answer> {
    const change = this.lay(edit);
    try {
      const answer = await job();
      this.keep(change, saved && ((cache) => saved(cache, answer)));
      return answer;
    } catch (error) {
      this.takeBack(change);
      throw error;
    }
  }

  /** While a series of writes ends one by one, what they make stale is read again once, after the last. */
  async duringSeries<Result>(job: () => Promise<Result>): Promise<Result> {
    this.series += 1;
    try {
      return await job();
    } finally {
      this.series -= 1;
      this.catchUpSoon();
    }
  }

  /** A change shows something else from now on, and keeps its place among the others: later ones may build on it. */
  replace(change: Change, edit: Edit): void {
    const before = change.parts;
    change.parts = partsOf(edit);
    notifyManager.batch(() => {
      for (const query of this.concerned([...before, ...change.parts])) this.show(query);
    });
  }

  /** The write goes out now (false) or waits for a connection (true). */
  setWaiting(change: Change, waiting: boolean): void {
    change.waiting = waiting;
    if (waiting) this.catchUpSoon();
  }

  /** The server has accepted: the change becomes part of what lies beneath, followed by what the answer adds. */
  keep(change: Change, saved?: Edit): void {
    this.end(change, [...change.parts, ...(saved ? partsOf(saved) : [])], false);
  }

  /** The server has refused: this change goes, the others stay. */
  takeBack(change: Change): void {
    this.end(change, [], true);
  }

  /** Changes the values beneath for good, for example by the server's answer to something else. */
  write(edit: Edit): void {
    const parts = partsOf(edit);
    notifyManager.batch(() => {
      for (const query of this.concerned(parts)) {
        const entry = this.entryOf(query);
        entry.beneath = applied(parts, entry.beneath, query.queryKey);
        this.show(query);
      }
    });
  }

  /** What the server said last, for the saved copy of the cache. */
  beneath(query: Query): unknown {
    const entry = this.entries.get(query);
    return entry && (entry.beneath === undefined || this.on(query).length > 0)
      ? entry.beneath
      : query.state.data;
  }

  /** Whether an entry holds only what was entered here: its reading hasn't come yet, or has failed. */
  isUnread(query: Query): boolean {
    return query.state.data !== undefined && this.beneath(query) === undefined;
  }

  /** Forgets every change, for the next account. */
  forget(): void {
    this.changes = [];
    this.due.clear();
    for (const query of this.client.getQueryCache().getAll()) this.entryOf(query).accepted = [];
  }

  private end(change: Change, parts: Part[], failed: boolean): void {
    if (!this.changes.includes(change)) return;
    this.changes = this.changes.filter((other) => other !== change);
    this.clock += 1;
    notifyManager.batch(() => {
      for (const query of this.concerned([...change.parts, ...parts])) {
        const entry = this.entryOf(query);
        // Nothing has been read here yet: with this one change alone, the list would look complete.
        if (entry.beneath === undefined) entry.accepted.push({ parts, at: this.clock });
        else entry.beneath = applied(parts, entry.beneath, query.queryKey);
        entry.writeEnded = this.clock;
        if (failed) this.due.add(query);
        this.show(query);
      }
    });
    this.catchUpSoon();
  }

  private follow(event: QueryCacheNotifyEvent): void {
    if (this.laying) return;
    const { query } = event;
    if (event.type === "added" && this.on(query).length > 0) this.show(query);
    if (event.type === "removed") this.due.delete(query);
    if (event.type !== "updated") return;
    const { action } = event;
    if (action.type === "fetch") this.entryOf(query).fetchBegan = ++this.clock;
    else if (action.type === "success" && !action.manual) this.takeAnswer(query);
    else if (action.type === "success" || action.type === "setState") {
      if (query.state.data !== this.entryOf(query).shown) this.takeValue(query);
    }
  }

  /**
   * An answer that may lack a write made since it was asked for is not shown: the entry is read again. The first one
   * shows all the same, beneath what was written, since whoever waits for it has nothing else to look at.
   */
  private takeAnswer(query: Query): void {
    const entry = this.entryOf(query);
    const isWhole = !this.isUnderWay(query) && entry.writeEnded <= entry.fetchBegan;
    if (isWhole) this.due.delete(query);
    else this.due.add(query);
    const missing = entry.accepted.filter(({ at }) => at > entry.fetchBegan).flatMap(({ parts }) => parts);
    if (isWhole || entry.beneath === undefined) this.takeValue(query, missing);
    else this.put(query, entry.shown);
    this.catchUpSoon();
  }

  private takeValue(query: Query, missing: Part[] = []): void {
    const entry = this.entryOf(query);
    entry.beneath = applied(missing, query.state.data, query.queryKey);
    entry.accepted = [];
    this.show(query);
  }

  private show(query: Query): void {
    const { accepted, beneath } = this.entryOf(query);
    const parts = [...accepted, ...this.on(query)].flatMap((change) => change.parts);
    this.put(query, applied(parts, beneath, query.queryKey));
  }

  private put(query: Query, value: unknown): void {
    const entry = this.entryOf(query);
    if (value !== query.state.data) {
      this.laying = true;
      const { status, error, isInvalidated, dataUpdatedAt } = query.state;
      const isUnread = entry.beneath === undefined;
      if (value === undefined)
        query.setState({ data: value, status: error ? "error" : "pending", dataUpdatedAt: 0 });
      else {
        query.setData(value, { updatedAt: isUnread ? 0 : dataUpdatedAt, manual: true });
        // A change makes good neither a reading that has failed nor one that hasn't come.
        if (isUnread || status === "error") query.setState({ status, error });
        if (isInvalidated || isUnread) query.invalidate();
      }
      this.laying = false;
    }
    entry.shown = query.state.data;
  }

  /** Leaves whoever ended a write the time to read again by themselves. */
  private catchUpSoon(): void {
    if (this.due.size > 0) this.catchingUp ??= setTimeout(() => this.catchUp());
  }

  private catchUp(): void {
    this.catchingUp = undefined;
    for (const query of this.due) {
      const { beneath, fetchBegan, writeEnded } = this.entryOf(query);
      const isFirst = beneath === undefined;
      // What has never been read can't wait for the end of a long series.
      if (this.isUnderWay(query) || (this.series > 0 && !isFirst)) continue;
      this.due.delete(query);
      // A first reading under way is never begun anew: what it lacks is read after it.
      const isBeingRead = query.state.fetchStatus === "fetching" && (isFirst || fetchBegan > writeEnded);
      if (!isBeingRead) void this.client.invalidateQueries({ predicate: (other) => other === query });
    }
  }

  private layAll(changes: Change[]): void {
    this.changes = [...this.changes, ...changes];
    notifyManager.batch(() => {
      for (const query of this.concerned(changes.flatMap(({ parts }) => parts))) this.show(query);
    });
  }

  private isUnderWay = (query: Query): boolean => this.on(query).some(({ waiting }) => !waiting);

  private on = (query: Query): Change[] =>
    this.changes.filter(({ parts }) => parts.some(({ pattern }) => keyMatches(query.queryKey, pattern)));

  private concerned = (parts: Part[]): Query[] =>
    this.client
      .getQueryCache()
      .getAll()
      .filter((query) => parts.some(({ pattern }) => keyMatches(query.queryKey, pattern)));

  private entryOf(query: Query): Entry {
    const known = this.entries.get(query);
    if (known) return known;
    const { data } = query.state;
    const entry: Entry = { beneath: data, accepted: [], shown: data, fetchBegan: 0, writeEnded: 0 };
    this.entries.set(query, entry);
    return entry;
  }
}

function partsOf(edit: Edit): Part[] {
  const parts: Part[] = [];
  edit({ update: (pattern, patch) => void parts.push({ pattern, patch: patch as Patch }) });
  return parts;
}

/** A value with changes that it lacks. */
export const valueWith = (edits: readonly Edit[], value: unknown, key: QueryKey): unknown =>
  applied(edits.flatMap(partsOf), value, key);

const applied = (parts: Part[], value: unknown, key: QueryKey): unknown =>
  parts.reduce((under, { pattern, patch }) => (keyMatches(key, pattern) ? patch(under, key) : under), value);
