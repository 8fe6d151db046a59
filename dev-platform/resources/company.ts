import { type Platform, wrapped } from "../app";
import { ownCompany } from "../companies";

/** What an owner sees of their own company. */
export function registerCompany({ api, store }: Platform): void {
  api.get("/company/billing", (c) => c.json(wrapped(ownCompany(store, c))));
}
