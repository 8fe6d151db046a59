import { z } from "zod";
import { bodyOf, found, type Platform, queryOf, type Request, refuse, refuseTaken, wrapped } from "../app";
import { moveCoach } from "../coaching";
import { ownCompany } from "../companies";
import { type Person, peopleOf } from "../people";
import { count, text } from "../shapes";

const details = {
  phone: z.string().nullable().optional(),
  specialization: z.string().nullable().optional(),
  bio: z.string().nullable().optional(),
};
const password = z.string().min(8);
const newSchema = z.strictObject({ name: text, email: z.email().toLowerCase(), password, ...details });
const changeSchema = newSchema.partial();

/** The coaches of a company, as its owner sees them. */
export function registerCompanyCoaches({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);

  const row = ({ id, specialization, bio }: Person) => {
    const { name, email, phone = null } = accounts.get(id) ?? {};
    return { id, name, email, phone, specialization, bio };
  };
  const coachesOf = (companyId: string) =>
    people.filter((one) => one.role === "coach" && one.companyId === companyId);
  const coachOf = (c: Request): Person =>
    found(
      coachesOf(ownCompany(store, c).id).find(({ id }) => id === c.req.param("id")),
      "Coach",
    );

  api.get("/company/coaches", (c) => {
    const coaches = coachesOf(ownCompany(store, c).id);
    const { limit } = queryOf(c, z.object({ limit: count.default(50) }));
    return c.json({ ...wrapped(coaches.slice(0, limit).map(row)), total: coaches.length });
  });

  api.post("/company/coaches", async (c) => {
    const { id: companyId } = ownCompany(store, c);
    const { specialization = null, bio = null, phone, ...account } = await bodyOf(c, newSchema);
    refuseTaken(accounts, account.email);
    const { id } = await accounts.add({
      ...account,
      phone: phone ?? undefined,
      person: { role: "coach", companyId, specialization, bio, onboardingCompleted: true },
    });
    return c.json(wrapped(row(found(people.get(id), "Coach"))), 201);
  });

  api.patch("/company/coaches/:id", async (c) => {
    const { id } = coachOf(c);
    const { specialization, bio, password: changed, ...account } = await bodyOf(c, changeSchema);
    if (account.email) refuseTaken(accounts, account.email, id);
    accounts.update(id, account);
    if (changed) accounts.setPassword(id, changed);
    people.update(id, {
      ...(specialization !== undefined && { specialization }),
      ...(bio !== undefined && { bio }),
    });
    return c.json(wrapped(row(found(people.get(id), "Coach"))));
  });

  // The coach keeps account and clients, and they leave the company together.
  api.delete("/company/coaches/:id", (c) => {
    const coach = coachOf(c);
    if (coach.isCompanyOwner) refuse(409, "The owner can't be removed from the company", "IS_OWNER");
    moveCoach(store, coach, null);
    return c.json(wrapped({ id: coach.id }));
  });

  // The link stays the same for good.
  api.get("/company/coach-invites", (c) => {
    const { id } = ownCompany(store, c);
    return c.json(wrapped({ inviteLink: `${new URL(c.req.url).origin}/join/coaches/${id}` }));
  });
}
