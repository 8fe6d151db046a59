import { z } from "zod";
import { bodyOf, found, type Platform, refuse, signedIn, wrapped } from "../app";
import { beginCoaching, declineCoaching } from "../coaching";
import { type Match, matchesOf } from "../matches";
import { peopleOf } from "../people";

const answerSchema = z.object({ status: z.enum(["ACCEPTED", "DECLINED"]) });

/** Clients who ask to be coached. */
export function registerLeads({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const shown = ({ clientId, ...match }: Match) => ({
    ...match,
    client: { id: clientId, name: accounts.get(clientId)?.name, bio: people.get(clientId)?.bio },
  });

  api.get("/coach/matches", (c) => {
    const me = signedIn(c);
    return c.json(
      wrapped(
        matchesOf(store)
          .filter(({ coachId }) => coachId === me)
          .map(shown),
      ),
    );
  });

  api.patch("/coach/matches/:id", async (c) => {
    const me = signedIn(c);
    const match = matchesOf(store).get(c.req.param("id"));
    const { id, clientId, coachId, status } = found(match?.coachId === me ? match : null, "Request");
    const answer = await bodyOf(c, answerSchema);
    if (status !== "PENDING") refuse(409, "This request has been answered already", "ALREADY_DECIDED");
    if (answer.status === "ACCEPTED") beginCoaching(store, clientId, coachId);
    else declineCoaching(store, clientId);
    return c.json(wrapped(shown(found(matchesOf(store).get(id), "Request"))));
  });
}
