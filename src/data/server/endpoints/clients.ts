import type { ClientProgress } from "@/domain/health/progress";
import type { Reply } from "@/domain/replies";
import { body, del, get, post, put, query } from "./row";

/** A coach's clients, as records. */
export const clients = {
  list: get("/clients", query),
  create: post("/clients", body),
  get: get("/clients/:clientId"),
  update: put("/clients/:clientId", body),
  remove: del("/clients/:clientId"),
  progress: get("/clients/:clientId/progress").answers<Reply<Partial<ClientProgress>>>(),
};
