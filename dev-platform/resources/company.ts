import { type Platform, refuse, signedIn, wrapped } from "../app";
import { companiesOf } from "../companies";
import { peopleOf } from "../people";

/** What an owner sees of their own company. */
export function registerCompany({ api, store }: Platform): void {
  const people = peopleOf(store);
  const companies = companiesOf(store);

  api.get("/company/billing", (c) => {
    const { isCompanyOwner, companyId } = people.get(signedIn(c)) ?? {};
    const company = isCompanyOwner ? companies.get(companyId ?? "") : undefined;
    return c.json(wrapped(company ?? refuse(403, "Only owners of a company see this", "FORBIDDEN")));
  });
}
