import {
  notifyManager,
  type Query,
  type QueryCacheNotifyEvent,
  type QueryClient,
  type QueryKey,
} from "@tanstack/react-query";
import { type KeyPattern, keyMatches } from "./key-match";

// Optimistic updates in layers: a change doesn't overwrite the cached value but lies on top of it until the server has
// answered. So a rollback removes this one change, and keeps what was fetched meanwhile.

/** Patches one cached value, which is undefined before the first fetch and may stay so. */
export type Patch<Value = unknown> = (value: Value | undefined, key: QueryKey) => Value | undefined;

/** What a write may do to the cache: say which entries it changes, and how. */
export interface CacheEditor {
  update<Value = unknown>(pattern: KeyPattern, patch: Patch<Value>): void;
}

interface Part {
  pattern: KeyPattern;
  patch: Patch;
}

/** One pending optimistic update. */
export interface Change {
  parts: Part[];
  /** Queued, or in flight but only setting fields: data fetched meanwhile show beneath it. */
  waiting: boolean;
}

interface Entry {
  /** The value without optimistic updates; undefined until it has been fetched. */
  base: unknown;
  /** Changes that the server accepted before the first fetch had ended, and when. They stay on top until then. */
  accepted: { parts: Part[]; at: number }[];
  /** What the entry shows. */
  shown: unknown;
  /** When, in steps of `clock`, the last fetch began and the last write on it ended. */
  fetchBegan: number;
  writeEnded: number;
}

type Edit = (cache: CacheEditor) => void;

const layersOf = new WeakMap<QueryClient, ChangeLayers>();

/** The optimistic updates of a query cache. */
export function changesOn(client: QueryClient): ChangeLayers {
  const layers = layersOf.get(client) ?? new ChangeLayers(client);
  layersOf.set(client, layers);
  return layers;
}

class ChangeLayers {
  private readonly client: QueryClient;
  private readonly entries = new WeakMap<Query, Entry>();
  private changes: Change[] = [];
  /** Stale queries, to be refetched once no write on them is in flight. */
  private readonly due = new Set<Query>();
  private clock = 0;
  private isApplying = false;
  private runningBatches = 0;
  private catchingUp: ReturnType<typeof setTimeout> | undefined;

  constructor(client: QueryClient) {
    this.client = client;
    client.getQueryCache().subscribe((event) => this.onCacheEvent(event));
  }

  /** Applies an optimistic update to every matching query, also to those fetched later. */
  apply(edit: Edit, { waiting = false } = {}): Change {
    const change: Change = { parts: partsOf(edit), waiting };
    this.applyAll([change]);
    return change;
  }

  /** The same for many queued changes: each query is updated once, not once per change. */
  applyWaiting(edits: readonly Edit[]): Change[] {
    const changes = edits.map((edit): Change => ({ parts: partsOf(edit), waiting: true }));
    this.applyAll(changes);
    return changes;
  }

  /** Optimistic update during a job: committed on success, rolled back on failure. */
  async during<Answer>(
    edit: Edit,
    job: () => Promise<Answer>,
    saved?: (cache: CacheEditor, answer: Answer) => void,
    options?: Partial<Pick<Change, "waiting">>,
  ): Promise<Answer> {
    const change = this.apply(edit, options);
    try {
      const answer = await job();
      this.commit(change, saved && ((cache) => saved(cache, answer)));
      return answer;
    } catch (error) {
      this.rollBack(change);
      throw error;
    }
  }

  /** Batches writes: what they make stale is refetched once, after the last. */
  async batchRefetches<Result>(job: () => Promise<Result>): Promise<Result> {
    this.runningBatches += 1;
    try {
      return await job();
    } finally {
      this.runningBatches -= 1;
      this.catchUpSoon();
    }
  }

  /** Replaces a change in its place: later ones may build on it. */
  replace(change: Change, edit: Edit): void {
    const before = change.parts;
    change.parts = partsOf(edit);
    notifyManager.batch(() => {
      for (const query of this.queriesOf([...before, ...change.parts])) this.show(query);
    });
  }

  /** The write goes out now (false) or waits for a connection (true). */
  setWaiting(change: Change, waiting: boolean): void {
    change.waiting = waiting;
    if (waiting) this.catchUpSoon();
  }

  /** Commits an accepted change: it becomes part of the base value, followed by what the response adds. */
  commit(change: Change, saved?: Edit): void {
    this.end(change, [...change.parts, ...(saved ? partsOf(saved) : [])], false);
  }

  /** Rolls back a refused change; the others stay. */
  rollBack(change: Change): void {
    this.end(change, [], true);
  }

  /** Patches the base values for good, for example with the response to another request. */
  write(edit: Edit): void {
    const parts = partsOf(edit);
    notifyManager.batch(() => {
      for (const query of this.queriesOf(parts)) {
        const entry = this.entryOf(query);
        entry.base = applied(parts, entry.base, query.queryKey);
        this.show(query);
      }
    });
  }

  /** The value without pending changes. Only this is persisted, and only this tells what the server has. */
  baseOf(query: Query): unknown {
    const entry = this.entries.get(query);
    return entry && (entry.base === undefined || this.changesOf(query).length > 0)
      ? entry.base
      : query.state.data;
  }

  /** Whether a query holds only optimistic data: its first fetch is pending or has failed. */
  isUnread(query: Query): boolean {
    return query.state.data !== undefined && this.baseOf(query) === undefined;
  }

  /** Whether a response was left out, since a write was in flight. */
  isDue(query: Query): boolean {
    return this.due.has(query);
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
      for (const query of this.queriesOf([...change.parts, ...parts])) {
        const entry = this.entryOf(query);
        // Nothing has been read here yet: with this one change alone, the list would look complete.
        if (entry.base === undefined) entry.accepted.push({ parts, at: this.clock });
        else entry.base = applied(parts, entry.base, query.queryKey);
        entry.writeEnded = this.clock;
        if (failed) this.due.add(query);
        this.show(query);
      }
    });
    this.catchUpSoon();
  }

  private onCacheEvent(event: QueryCacheNotifyEvent): void {
    if (this.isApplying) return;
    const { query } = event;
    if (event.type === "added" && this.changesOf(query).length > 0) this.show(query);
    if (event.type === "removed") this.due.delete(query);
    if (event.type !== "updated") return;
    const { action } = event;
    if (action.type === "fetch") this.entryOf(query).fetchBegan = ++this.clock;
    else if (action.type === "success" && !action.manual) this.takeResponse(query);
    else if (action.type === "success" || action.type === "setState") {
      if (query.state.data !== this.entryOf(query).shown) this.takeValue(query);
    }
  }

  /**
   * Race: a response may lack a write made since its request. Then it isn't shown, and the query is refetched. Only the
   * first response is shown all the same, beneath the changes, since there is nothing else to show.
   */
  private takeResponse(query: Query): void {
    const entry = this.entryOf(query);
    const isWhole = !this.isWriteInFlight(query) && entry.writeEnded <= entry.fetchBegan;
    if (isWhole) this.due.delete(query);
    else this.due.add(query);
    const missing = entry.accepted.filter(({ at }) => at > entry.fetchBegan).flatMap(({ parts }) => parts);
    if (isWhole || entry.base === undefined) this.takeValue(query, missing);
    else this.showValue(query, entry.shown);
    this.catchUpSoon();
  }

  private takeValue(query: Query, missing: Part[] = []): void {
    const entry = this.entryOf(query);
    entry.base = applied(missing, query.state.data, query.queryKey);
    entry.accepted = [];
    this.show(query);
  }

  private show(query: Query): void {
    const { accepted, base } = this.entryOf(query);
    const parts = [...accepted, ...this.changesOf(query)].flatMap((change) => change.parts);
    this.showValue(query, applied(parts, base, query.queryKey));
  }

  private showValue(query: Query, value: unknown): void {
    const entry = this.entryOf(query);
    if (value !== query.state.data) {
      this.isApplying = true;
      const { status, error, isInvalidated, dataUpdatedAt } = query.state;
      const isUnread = entry.base === undefined;
      if (value === undefined)
        query.setState({ data: value, status: error ? "error" : "pending", dataUpdatedAt: 0 });
      else {
        query.setData(value, { updatedAt: isUnread ? 0 : dataUpdatedAt, manual: true });
        // An optimistic update must not turn a failed or pending query into a successful one.
        if (isUnread || status === "error") query.setState({ status, error });
        if (isInvalidated || isUnread) query.invalidate();
      }
      this.isApplying = false;
    }
    entry.shown = query.state.data;
  }

  /** Deferred, so that the caller of a write can refetch first. */
  private catchUpSoon(): void {
    if (this.due.size > 0) this.catchingUp ??= setTimeout(() => this.catchUp());
  }

  private catchUp(): void {
    this.catchingUp = undefined;
    for (const query of this.due) {
      const { base, fetchBegan, writeEnded } = this.entryOf(query);
      const isFirst = base === undefined;
      // A first fetch can't wait for the end of a long batch.
      if (this.isWriteInFlight(query) || (this.runningBatches > 0 && !isFirst)) continue;
      this.due.delete(query);
      // Never restarts a first fetch in flight: what it lacks is fetched after it.
      const isBeingRead = query.state.fetchStatus === "fetching" && (isFirst || fetchBegan > writeEnded);
      if (!isBeingRead) void this.client.invalidateQueries({ predicate: (other) => other === query });
    }
  }

  private applyAll(changes: Change[]): void {
    this.changes = [...this.changes, ...changes];
    notifyManager.batch(() => {
      for (const query of this.queriesOf(changes.flatMap(({ parts }) => parts))) this.show(query);
    });
  }

  private isWriteInFlight = (query: Query): boolean => this.changesOf(query).some(({ waiting }) => !waiting);

  private changesOf = (query: Query): Change[] =>
    this.changes.filter(({ parts }) => parts.some(({ pattern }) => keyMatches(query.queryKey, pattern)));

  private queriesOf = (parts: Part[]): Query[] =>
    this.client
      .getQueryCache()
      .getAll()
      .filter((query) => parts.some(({ pattern }) => keyMatches(query.queryKey, pattern)));

  private entryOf(query: Query): Entry {
    const known = this.entries.get(query);
    if (known) return known;
    const { data } = query.state;
    const entry: Entry = { base: data, accepted: [], shown: data, fetchBegan: 0, writeEnded: 0 };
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
