/** The result of a write that is stored on this device but not on the server yet. Recognised by `offline` alone. */
export interface QueuedWriteResult {
  offline: true;
  queued: true;
  outboxEntryId: string;
  /** Its first try is in flight, so it may not have to wait at all. */
  underWay?: true;
}

export const isQueued = (answer: unknown): answer is QueuedWriteResult =>
  typeof answer === "object" && answer !== null && "offline" in answer && answer.offline === true;

/** Whether to report a write as saved offline: it waits for a connection, or for a server that is down. */
export const isSavedOffline = (answer: unknown): boolean => isQueued(answer) && !answer.underWay;
