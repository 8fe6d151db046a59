import { type Platform, signedIn, wrapped } from "../app";
import { adherenceOf, assignmentsOf } from "../assignments";

/** A coach's clients, and those they once had. */
export function registerCoachClients({ api, store, accounts }: Platform): void {
  api.get("/coach/clients-overview", (c) => {
    const me = signedIn(c);
    const rows = assignmentsOf(store).filter(({ coachId }) => coachId === me);
    return c.json(
      wrapped(
        rows.map(({ id, clientId, status, followUpIntervalDays }) => {
          const { name, username, email, phone = null, image = null } = accounts.get(clientId) ?? {};
          return {
            id: clientId,
            name,
            username,
            email,
            phone,
            image,
            assignmentId: id,
            assignmentStatus: status,
            followUpIntervalDays,
            ...adherenceOf(store, clientId),
          };
        }),
      ),
    );
  });
}
