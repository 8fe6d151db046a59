import { randomUUID } from "node:crypto";
import { z } from "zod";
import { removeAccount, removeCompany } from "../account-removal";
import { bodyOf, found, type Platform, queryOf, refuse, refuseTaken, wrapped } from "../app";
import { assignmentsOf } from "../assignments";
import { declineAllRequests, endOwnership, mergeChats, moveCoach, stopBeingClient } from "../coaching";
import { type Company, companiesOf, companyIdOf, ownersOf, withCounts } from "../companies";
import { type Person, peopleOf } from "../people";
import { count, text } from "../shapes";
import { coachProfilesOf } from "./coaches";

const role = z.enum(["client", "coach", "superadmin"]);
const email = z.email().toLowerCase();
const password = z.string().min(8);
const optional = z.string().nullable().optional();

const newUserSchema = z.strictObject({ name: text, email, password, role });
const userSchema = z
  .strictObject({
    name: text,
    email,
    role,
    phone: z.string().nullable(),
    specialization: z.string().nullable(),
    bio: z.string().nullable(),
    companyId: z.string().nullable(),
    isCompanyOwner: z.boolean(),
    account: z.strictObject({ password }),
  })
  .partial();
const companySchema = z.strictObject({
  name: text,
  email: optional,
  phone: optional,
  address: optional,
  logoUrl: optional,
});

const listSchema = z.object({ limit: count.default(50) });

/** Every account and every company, for the superadmin. */
export function registerSuperadminPeople({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const companies = companiesOf(store);
  const profiles = coachProfilesOf(store);

  const companyOf = (person: Person) => {
    const company = companies.get(companyIdOf(store, person) ?? "");
    return company && { id: company.id, name: company.name };
  };

  const accountRow = (person: Person) => {
    const { name, email: address, phone = null, createdAt } = accounts.get(person.id) ?? {};
    return {
      id: person.id,
      name,
      email: address,
      phone,
      role: person.role,
      company: companyOf(person) ?? null,
      createdAt: createdAt?.toISOString() ?? "",
    };
  };

  const coachRow = (person: Person) => {
    const coached = assignmentsOf(store).filter(({ coachId }) => coachId === person.id);
    const active = coached.filter(({ status }) => status === "active").length;
    const paused = coached.filter(({ status }) => status === "paused").length;
    return {
      ...accountRow(person),
      specialization: person.specialization,
      bio: profiles.get(person.id)?.coachBio ?? person.bio,
      isCompanyOwner: person.isCompanyOwner,
      clientCount: active + paused,
      activeClientCount: active,
    };
  };

  const companyRow = (company: Company) => {
    const [owner] = ownersOf(store, company.id);
    return {
      ...withCounts(store, company),
      owner: owner ? { id: owner.id, name: accounts.get(owner.id)?.name } : null,
    };
  };

  const newestFirst = (a: { createdAt?: string }, b: { createdAt?: string }) =>
    (b.createdAt ?? "").localeCompare(a.createdAt ?? "");
  const firstOf = <Row extends { createdAt?: string }>(rows: Row[], limit: number) => ({
    ...wrapped(rows.sort(newestFirst).slice(0, limit)),
    total: rows.length,
  });

  api.get("/superadmin/users", (c) =>
    c.json(firstOf(people.all().map(accountRow), queryOf(c, listSchema).limit)),
  );

  api.get("/superadmin/coaches", (c) => {
    const coaches = people.filter((one) => one.role === "coach").map(coachRow);
    return c.json(firstOf(coaches, queryOf(c, listSchema).limit));
  });

  api.post("/superadmin/users", async (c) => {
    const { role: given, ...account } = await bodyOf(c, newUserSchema);
    refuseTaken(accounts, account.email);
    // Only clients go through onboarding.
    const { id } = await accounts.add({
      ...account,
      person: { role: given, onboardingCompleted: given !== "client" },
    });
    return c.json(wrapped(accountRow(found(people.get(id), "User"))), 201);
  });

  api.patch("/superadmin/users/:id", async (c) => {
    const known = found(people.get(c.req.param("id")), "User");
    const { id } = known;
    const { name, email: address, phone, account, bio, companyId, ...person } = await bodyOf(c, userSchema);
    if (address) refuseTaken(accounts, address, id);
    if (companyId) found(companies.get(companyId), "Company");
    if (person.role && person.role !== known.role && people.find(({ coachId }) => coachId === id))
      refuse(409, `${accounts.get(id)?.name} still coaches clients, so the role can't change`, "HAS_CLIENTS");
    accounts.update(id, {
      ...(name !== undefined && { name }),
      ...(address !== undefined && { email: address }),
      ...(phone !== undefined && { phone }),
    });
    if (account) accounts.setPassword(id, account.password);
    if (known.role === "client" && person.role && person.role !== "client")
      stopBeingClient(store, accounts, id);
    if (known.role === "coach" && person.role && person.role !== "coach") {
      declineAllRequests(store, id);
      if (profiles.get(id)) profiles.update(id, { coachIsVisible: false });
    }
    if (known.role === "coach" && companyId !== undefined) moveCoach(store, known, companyId);
    people.update(id, {
      ...person,
      ...(bio !== undefined && { bio }),
      ...(companyId !== undefined && { companyId, companyLeftAt: null }),
    });
    if (ownersOf(store, known.companyId).every((owner) => owner.id !== id)) endOwnership(store, known);
    const changed = found(people.get(id), "User");
    for (const one of new Set([known.companyId, changed.companyId])) mergeChats(store, one);
    if (bio !== undefined && profiles.get(id)) profiles.update(id, { coachBio: bio });
    return c.json(wrapped(accountRow(changed)));
  });

  api.delete("/superadmin/users/:id", (c) => {
    const { id } = found(people.get(c.req.param("id")), "User");
    removeAccount({ store, accounts }, id);
    return c.json(wrapped({ id }));
  });

  api.get("/superadmin/companies", (c) =>
    c.json(firstOf(companies.all().map(companyRow), queryOf(c, listSchema).limit)),
  );

  api.post("/superadmin/companies", async (c) => {
    const fields = await bodyOf(c, companySchema);
    const company = companies.put({
      logoUrl: null,
      accentColor: null,
      ...fields,
      id: randomUUID(),
      createdAt: new Date().toISOString(),
    } as Company);
    return c.json(wrapped(companyRow(company)), 201);
  });

  api.patch("/superadmin/companies/:id", async (c) => {
    const { id } = found(companies.get(c.req.param("id")), "Company");
    const changes = await bodyOf(c, companySchema.partial());
    return c.json(wrapped(companyRow(companies.update(id, changes as Partial<Company>) as Company)));
  });

  api.delete("/superadmin/companies/:id", async (c) => {
    const { id, name } = found(companies.get(c.req.param("id")), "Company");
    const { confirmName } = await bodyOf(c, z.object({ confirmName: z.string() }));
    if (confirmName !== name) refuse(400, "The name doesn't match", "NAME_MISMATCH");
    removeCompany({ store, accounts }, id);
    return c.json(wrapped({ id }));
  });
}
