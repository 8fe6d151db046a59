import type { QueryClient } from "@tanstack/react-query";
import type { OutboxEntry } from "@/data/device/outbox";
import type { RequestOptions } from "@/data/server/api";
import type { TextKey } from "@/i18n/translate";
import type { CacheEditor } from "./changes";
import type { KeyPattern } from "./key-match";

/** An entry as the functions of its row see it: until its record has arrived, the record bears the entry's id. */
export type Waiting = Pick<OutboxEntry, "id" | "ownerId" | "createdAt" | "notes">;

/** What the queue knows of one kind of write. */
export interface OutboxRow<Body = never, Answer = unknown> {
  send: (body: Body, options: RequestOptions) => Promise<Answer>;
  /** Carries the write out on the device, for those who keep their data there. */
  device?: (body: Body) => Promise<unknown>;
  /** Whether what it names outside the queue has arrived. Until then it waits, and nothing went wrong. */
  isReady?: (body: Body) => Promise<boolean>;
  /** What it changes ("moodScore of 2026-05-01"): behind a failed write waits only what changes the same. */
  things: (body: Body) => string[];
  /** Those of its things that a newer write has to change to take its place, where that isn't all of them. */
  outdatedBy?: (body: Body) => string[];
  /**
   * The total or list of which it changes a part. A try whose answer got lost may still arrive and overwrite it, so
   * nothing else changes it meanwhile.
   */
  total?: (body: Body) => string | null;
  /** What shows as soon as it is stored. It may be applied again to what is read later. */
  patch?: (cache: CacheEditor, body: Body, entry: Waiting) => void;
  /** Puts the server's record in the place of what stood in for it. */
  saved?: (cache: CacheEditor, answer: Answer, body: Body, entry: Waiting) => void;
  /** Read again afterwards. */
  refresh: readonly KeyPattern[] | ((body: Body) => readonly KeyPattern[]);
  /** The id that a new record was given. */
  createdId?: (answer: Answer) => string | null;
  /** For totals, whole lists and counted amounts: the request is formed from the record read just before it goes. */
  renew?: {
    /** Where the data live: `localAwareInQueue` for what has a device operation. */
    read: (body: Body, options: RequestOptions) => Promise<unknown>;
    /** Null when the record already holds the change: then it has arrived. */
    form: (change: Body, newest: never) => object | null;
  };
  /** For new records, which the server takes twice: how to find one whose answer got lost. */
  recognise?: {
    /** The list as it was read last; undefined if it never was. */
    cached: (client: QueryClient, body: Body, owner: string) => readonly { id?: string }[] | undefined;
    /** A list that was read `since` then does as well as a new one. */
    read: (body: Body, options: RequestOptions, since?: number) => Promise<readonly { id?: string }[]>;
    same: (record: never, body: Body) => boolean;
    /** Whether a record is plainly this one, whoever has sent it: then it isn't sent at all. */
    isItself?: (record: never) => boolean;
  };
  /** It deletes the record of its `id`. One that has not been sent yet then never is. */
  deletes?: boolean;
  /**
   * What this write still has to do once a record that it names was deleted unsent. Where this is missing or gives null,
   * the write leaves the queue with the record.
   */
  without?: (body: Body, id: string) => Body | null;
  /** What a new record becomes by it, should that have been refused: the correction waits for it, and is what's right. */
  corrects?: (record: never, body: Body) => object;
  /** Says that it was refused, after it had counted as saved. */
  refusal: TextKey | ((body: Body) => TextKey);
  /** The name of the food that it logs: of several only those are named that were refused. */
  foodOf?: (body: Body) => string | undefined;
  /** Too much work to be taken back: refused after it had counted as saved, it stays in the queue. */
  staysWhenRefused?: boolean;
  /** Sent on the photos' own road. */
  photo?: boolean;
  /** Whether it only makes room for photos. Then it goes on their road, too: hundreds would hold up a glass of water. */
  isForPhotos?: (body: Body) => boolean;
  /** For what the device keeps beside the queue until the server has it. */
  kept?: {
    clear: (body: Body) => Promise<void>;
    /** Keeps it on the device for good, once it was refused or what it belongs to has gone. */
    keepHere: (body: Body) => Promise<unknown>;
  };
}

/** A part of a change that also logged meals: they are taken back when it is refused. */
export interface WithNewLogs {
  /** The ids of their entries. */
  newLogs?: string[];
}

/** What a write answers that is safe on this device and not yet on the server. `offline` is the only mark of it. */
export interface QueuedWriteResult {
  offline: true;
  queued: true;
  outboxEntryId: string;
  /** Its first try goes on, so nobody knows yet whether it has to wait. */
  underWay?: true;
}

export const isQueued = (answer: unknown): answer is QueuedWriteResult =>
  typeof answer === "object" && answer !== null && "offline" in answer && answer.offline === true;

/** Whether whoever made a write should hear that it waits: for a connection, or for a server that is down. */
export const isSavedOffline = (answer: unknown): boolean => isQueued(answer) && !answer.underWay;
