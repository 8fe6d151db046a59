import { z } from "zod";
import type { CoachProfile } from "@/domain/records";
import { found, type Platform, queryOf, refuse, signedIn, wrapped } from "../app";
import { matchesOf } from "../matches";
import { notify } from "../notify";
import { peopleOf } from "../people";
import type { Row, Store } from "../store";

type StoredProfile = Row & Omit<CoachProfile, "id" | "name" | "image">;

/** What coaches tell about themselves, by their ids; name and picture are the account's. */
export const coachProfilesOf = (store: Store) => store.table<StoredProfile>("coachProfiles");

const listSchema = z.object({ globalOnly: z.enum(["true", "false"]).default("false") });

/** The directory in which clients look for a coach. */
export function registerCoaches({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const profiles = coachProfilesOf(store);
  const likes = store.table<Row & { userId: string; coachId: string }>("coachLikes");

  const listed = (id: string) => {
    const profile = profiles.get(id);
    return found(profile?.coachIsVisible ? profile : null, "Coach");
  };

  api.get("/coaches", (c) => {
    const me = signedIn(c);
    const { globalOnly } = queryOf(c, listSchema);
    const { coachId, requestedCoachId } = people.get(me) ?? {};
    return c.json(
      wrapped({
        coaches: profiles
          .filter((one) => Boolean(one.coachIsVisible && (one.isGlobalCoach || globalOnly === "false")))
          .map((profile) => {
            const { name, image = null } = accounts.get(profile.id) ?? {};
            return { ...profile, name, image };
          }),
        likedCoachIds: likes.filter(({ userId }) => userId === me).map((like) => like.coachId),
        existingCoachStatus: coachId ? { status: "active" } : requestedCoachId ? { status: "pending" } : null,
      }),
    );
  });

  api.post("/coaches/:id/like", (c) => {
    const userId = signedIn(c);
    const { id: coachId } = listed(c.req.param("id"));
    likes.put({ id: `${userId}:${coachId}`, userId, coachId });
    return c.json(wrapped({ liked: true }));
  });

  api.delete("/coaches/:id/like", (c) => {
    likes.remove(`${signedIn(c)}:${c.req.param("id")}`);
    return c.json(wrapped({ liked: false }));
  });

  api.post("/coaches/:id/request", (c) => {
    const me = signedIn(c);
    const { id: coachId } = listed(c.req.param("id"));
    const person = people.get(me);
    if (person?.role !== "client") refuse(403, "Only clients ask for a coach", "FORBIDDEN");
    if (person?.coachId) refuse(409, "You are coached by somebody already", "ALREADY_HAS_COACH");
    if (person?.dataStorageMode === "local")
      refuse(403, "A coach reads what is on the server", "LOCAL_STORAGE_CONSENT_REQUIRED");
    const waitsFor = person?.requestedCoachId;
    if (waitsFor && waitsFor !== coachId)
      refuse(403, "Another coach has yet to answer you", "REQUEST_PENDING");
    if (!waitsFor) {
      people.update(me, { requestedCoachId: coachId });
      // Dates the request now, not when the coach first looks at the list.
      matchesOf(store);
      notify(store, coachId, {
        type: "invite_pending",
        title: "New request",
        body: `${accounts.get(me)?.name} would like to be coached by you.`,
      });
    }
    return c.json(wrapped({ status: "pending" }));
  });
}
