import { z } from "zod";
import { removeAccount } from "../account-removal";
import { bodyOf, found, type Platform, signedIn, wrapped } from "../app";
import { createMedia } from "../media";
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
  const media = createMedia(store);

  /** The record that nearly every screen of the app reads. */
  const currentUser = (id: string) => {
    const account = found(accounts.get(id), "User");
    const { coachId, requestedCoachId, ...person } = found(people.get(id), "User");
    const coach = coachId ? accounts.get(coachId) : undefined;
    const isMoveDue = person.role === "client" && coachId !== null && person.dataStorageMode === "local";
    return {
      ...person,
      mustMoveToServer: person.mustMoveToServer || isMoveDue,
      name: account.name,
      email: account.email,
      username: account.username ?? null,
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

  api.post("/users/me/avatar", async (c) => {
    const id = signedIn(c);
    const { imageBase64 } = await bodyOf(c, z.object({ imageBase64: text }));
    const before = accounts.get(id)?.image;
    accounts.update(id, { image: media.keep(imageBase64) });
    media.forget(before);
    return c.json(wrapped(currentUser(id)));
  });

  api.delete("/users/me", (c) => {
    const id = signedIn(c);
    removeAccount({ store, accounts }, id);
    return c.json(wrapped({ id }));
  });
}
