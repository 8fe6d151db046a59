import type { Reply } from "@/domain/replies";
import { body, get, post } from "./row";

/** What the signed-in person allows their data to be used for. */
export const consentRecords = {
  latest: get("/consent").answers<Reply<{ choices?: unknown; createdAt?: string }>>(),
  save: post("/consent", body).answers<Reply<{ createdAt?: string }>>(),
};
