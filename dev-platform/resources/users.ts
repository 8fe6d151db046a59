import { z } from "zod";
import { bodyOf, found, type Platform, signedIn, wrapped } from "../app";
import { peopleOf } from "../people";
import { text } from "../shapes";

const profileSchema = z.strictObject({
  name: z.string().trim().min(1).optional(),
  phone: z.string().nullable().optional(),
  image: z.string().nullable().optional(),
  bio: z.string().nullable().optional(),
  language: z.enum(["en", "de", "ar"]).optional(),
  notificationTopics: z.record(z.string(), z.boolean()).optional(),
});

export function registerUsers({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);

  /** The record that nearly every screen of the app reads. */
  const currentUser = (id: string) => {
    const account = found(accounts.get(id), "User");
    const { coachId, requestedCoachId, ...person } = found(people.get(id), "User");
    const coach = coachId ? accounts.get(coachId) : undefined;
    return {
      ...person,
      name: account.name,
      email: account.email,
      phone: account.phone ?? null,
      image: account.image ?? null,
      createdAt: account.createdAt.toISOString(),
      hasCoach: coachId !== null,
      coach: coach ? { id: coach.id, name: coach.name, image: coach.image ?? null } : null,
      awaitingCoachApproval: requestedCoachId !== null,
      storageChoiceAvailable: person.role === "client" && coachId === null,
    };
  };

  api.get("/users/me", (c) => c.json(currentUser(signedIn(c))));

  api.patch("/users/me", async (c) => {
    const id = signedIn(c);
    const { name, phone, image, notificationTopics, ...rest } = await bodyOf(c, profileSchema);
    accounts.update(id, {
      ...(name !== undefined && { name }),
      ...(phone !== undefined && { phone }),
      ...(image !== undefined && { image }),
    });
    const topics = { ...people.get(id)?.notificationTopics, ...notificationTopics };
    people.update(id, { ...rest, notificationTopics: topics });
    return c.json(currentUser(id));
  });

  api.post("/users/me/privacy-policy", async (c) => {
    const id = signedIn(c);
    await bodyOf(c, z.object({ version: text }));
    people.update(id, { privacyPolicyAcceptedAt: new Date().toISOString() });
    return c.json(wrapped(currentUser(id)));
  });
}
