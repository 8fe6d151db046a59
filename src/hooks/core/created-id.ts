import { idIn } from "@/domain/replies";
import { isQueued } from "@/sync/queued-write-result";

/** The id of the record that a write has created: the server's, or that of its queue entry. */
export const createdIdOf = (answer: unknown): string | null =>
  isQueued(answer) ? answer.outboxEntryId : idIn(answer);
