import { z } from "zod";
import { createAccess } from "../access";
import { bodyOf, found, type Platform, refuse, refuseTaken, signedIn, wrapped } from "../app";
import { assignmentsOf } from "../assignments";
import { assignCoach, NEWLY_COACHED, notifyOfClient, permissionsOf } from "../coaching";
import { peopleOf } from "../people";
import { text } from "../shapes";
import { profilesOf } from "./nutrition";

const bodyFields = {
  gender: z.enum(["male", "female", "other"]).optional(),
  ageYears: z.number().min(13).max(100).optional(),
  heightCm: z.number().min(100).max(250).optional(),
  weightKg: z.number().min(25).max(300).optional(),
  goal: z.enum(["weightLoss", "maintenance", "muscleGain", "sportActive"]).optional(),
  activityLevel: z.enum(["beginner", "intermediate", "advanced", "expert"]).optional(),
};

const newSchema = z.strictObject({
  name: text,
  email: z.email().toLowerCase(),
  password: z.string().min(8),
  phone: z.string().optional(),
  coachId: text.optional(),
  ...bodyFields,
});

const changeSchema = z.strictObject({
  name: text.optional(),
  email: z.email().toLowerCase().optional(),
  phone: z.string().nullable().optional(),
  password: z.string().min(12).optional(),
  coachId: text.optional(),
});

/** Client accounts that staff create and manage. */
export function registerClientAccounts({ api, store, accounts }: Platform): void {
  const people = peopleOf(store);
  const { looksAfter } = createAccess({ store });

  /** A client's coach and company. Owners choose one of their coaches, or none yet; other coaches get the client. */
  const placeFor = (me: string, wanted: string | undefined) => {
    const { role, isCompanyOwner, companyId } = people.get(me) ?? {};
    if (role !== "coach") refuse(403, "Only coaches add clients", "FORBIDDEN");
    if (!isCompanyOwner) return { coachId: me };
    if (wanted && people.get(wanted)?.companyId !== companyId)
      refuse(403, "This coach isn't yours", "FORBIDDEN");
    return { coachId: wanted ?? null, companyId, companyLeftAt: null };
  };

  api.post("/clients", async (c) => {
    const me = signedIn(c);
    const { name, email, password, phone, coachId: wanted, ...body } = await bodyOf(c, newSchema);
    const place = placeFor(me, wanted);
    refuseTaken(accounts, email);
    const { id } = await accounts.add({ name, email, password, phone, person: place });
    profilesOf(store).put({ id, ...body });
    if (place.coachId) permissionsOf(store).put({ id, ...NEWLY_COACHED });
    if (place.coachId && place.coachId !== me) notifyOfClient(store, accounts, place.coachId, id);
    return c.json(wrapped({ id, name, email }), 201);
  });

  api.put("/clients/:id", async (c) => {
    const me = signedIn(c);
    const { id, email: known } = found(accounts.get(c.req.param("id")), "Client");
    const { password, coachId, ...fields } = await bodyOf(c, changeSchema);
    const isCurrent = people.get(id)?.role === "client" && looksAfter(me, id);
    const isWaiting = assignmentsOf(store).find(
      (one) => one.clientId === id && one.coachId === me && one.status === "pending",
    );
    // While a client's request is pending, the coach can change neither their password nor their e-mail address.
    if (!isCurrent && !(isWaiting && !password && (fields.email ?? known) === known))
      refuse(403, "This account isn't yours to change", "FORBIDDEN");
    if (fields.email) refuseTaken(accounts, fields.email, id);
    accounts.update(id, fields);
    if (password) accounts.setPassword(id, password);
    const { coachId: given = null, ...place } = coachId ? placeFor(me, coachId) : {};
    people.update(id, place);
    if (given) assignCoach(store, accounts, id, given);
    return c.json(wrapped({ id, ...fields }));
  });
}
