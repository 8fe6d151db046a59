import { idIn } from "@/domain/replies";
import { isQueued } from "./outbox-row";

/** The id of the record that a write has made: the server's, or that of the entry in which it waits. */
export const idOfNew = (answer: unknown): string | null =>
  isQueued(answer) ? answer.outboxEntryId : idIn(answer);
