import type { QueryClient } from "@tanstack/react-query";
import type { OutboxEntry } from "@/data/device/outbox";
import type { RequestOptions } from "@/data/server/api";
import type { TextKey } from "@/i18n/translate";
import type { KeyPattern } from "../cache/key-match";
import type { CacheEditor } from "../cache/optimistic-updates";

/** An entry as the functions of its row get it. Until its record has arrived, the record has the entry's id. */
export type QueuedEntry = Pick<OutboxEntry, "id" | "ownerId" | "createdAt" | "notes">;

/** How the queue handles one kind of write. */
export interface OutboxRow<Body = never, Answer = unknown> {
  send: (body: Body, options: RequestOptions) => Promise<Answer>;
  /** Performs the write on the device, in device-only mode. */
  device?: (body: Body) => Promise<unknown>;
  /** Whether its dependencies outside the queue have arrived. Waiting for them isn't a failure. */
  isReady?: (body: Body) => Promise<boolean>;
  /** Conflict keys ("moodScore of 2026-05-01"): a pending write blocks only later ones with the same key. */
  conflictKeys: (body: Body) => string[];
  /** The conflict keys that a newer write must cover to supersede this one; all of them by default. */
  supersededBy?: (body: Body) => string[];
  /**
   * The total or list that it changes a part of. An unanswered try may still arrive and overwrite it, so no other entry
   * changes it meanwhile.
   */
  total?: (body: Body) => string | null;
  /** The optimistic update. It is re-applied to data fetched later. */
  patch?: (cache: CacheEditor, body: Body, entry: QueuedEntry) => void;
  /** Replaces the optimistic record by the server's. */
  saved?: (cache: CacheEditor, answer: Answer, body: Body, entry: QueuedEntry) => void;
  /** Queries to invalidate afterwards. */
  refresh: readonly KeyPattern[] | ((body: Body) => readonly KeyPattern[]);
  /** The id that a new record was given. */
  createdId?: (answer: Answer) => string | null;
  /** For totals, whole lists and counted amounts: builds the request from the current record, just before sending. */
  renew?: {
    /** Reads the current record; through `localAwareInQueue` if the row has a `device` operation. */
    read: (body: Body, options: RequestOptions) => Promise<unknown>;
    /** Null when the record already holds the change: then it has arrived. */
    form: (change: Body, newest: never) => object | null;
  };
  /** Deduplicates new records after a lost response, since the server accepts them twice. */
  dedupe?: {
    /** The cached list; undefined if it was never fetched. */
    cached: (client: QueryClient, body: Body, owner: string) => readonly { id?: string }[] | undefined;
    /** A list fetched after `since` may be reused. */
    read: (body: Body, options: RequestOptions, since?: number) => Promise<readonly { id?: string }[]>;
    same: (record: never, body: Body) => boolean;
    /** Whether a record is certainly this one, even if another phone has sent it: then nothing is sent. */
    isCertainMatch?: (record: never) => boolean;
  };
  /** It deletes the record of its `id`. One that is still queued is then not sent at all, if `isDeletedUnsent`. */
  deletes?: boolean;
  /**
   * The body that remains after a record it refers to was dropped from the queue (`dropEntry`). If missing or null, the
   * write is dropped, too.
   */
  without?: (body: Body, id: string) => Body | null;
  /** Merges this correction into a new record that was refused, and that it would wait behind forever. */
  corrects?: (record: never, body: Body) => object;
  /** The error message if it is refused after it had counted as saved. */
  refusal: TextKey | ((body: Body) => TextKey);
  /** The name of the logged food, so that of several only the refused ones are listed. */
  foodOf?: (body: Body) => string | undefined;
  /** Too much work to roll back: refused after it had counted as saved, it stays in the queue. */
  staysWhenRefused?: boolean;
  /** Sent in the photo lane. */
  photo?: boolean;
  /**
   * Whether it only creates a check-in for photos. Then it goes in their lane: hundreds would hold up a glass of water.
   */
  isForPhotos?: (body: Body) => boolean;
  /** For data kept beside the queue until the server has them. */
  kept?: {
    clear: (body: Body) => Promise<void>;
    /** Keeps it on the device for good, once it was refused or what it belongs to has gone. */
    keepHere: (body: Body) => Promise<unknown>;
  };
}

/** Part of a change that also logged meals: these are rolled back if it is refused. */
export interface WithNewLogs {
  /** The ids of their entries. */
  newLogs?: string[];
}
