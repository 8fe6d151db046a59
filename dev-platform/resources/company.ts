import { z } from "zod";
import { removeCompany } from "../account-removal";
import { bodyOf, type Platform, type Request, refuse, wrapped } from "../app";
import { assignmentsOf } from "../assignments";
import { type Company, clientsOf, companiesOf, ownCompany, withCounts } from "../companies";
import { createMedia } from "../media";
import { peopleOf } from "../people";
import { text } from "../shapes";
import { appointmentsOf } from "./sessions";

const detail = z.string().trim().min(1).nullable().optional();
const color = z.stringFormat("colour", /^#[0-9a-f]{6}$/).optional();
const changeSchema = z.strictObject({
  name: text.optional(),
  email: detail,
  phone: detail,
  address: detail,
  logoUrl: detail,
  accentColor: color,
  accent2Color: color,
});
const logoSchema = z.object({ logo: z.instanceof(File) });

const WEEK_DAYS = 7;

/** The current week, from Monday's midnight to the next Monday's. */
function thisWeek(): [start: number, end: number] {
  const today = new Date();
  const monday = today.getDate() - ((today.getDay() + 6) % WEEK_DAYS);
  const midnight = (day: number) => new Date(today.getFullYear(), today.getMonth(), day).getTime();
  return [midnight(monday), midnight(monday + WEEK_DAYS)];
}

const monthBefore = (months: number) => {
  const today = new Date();
  return new Date(Date.UTC(today.getFullYear(), today.getMonth() - months, 1)).toISOString().slice(0, 7);
};

/** What an owner sees of their own company, and changes in it. */
export function registerCompany({ api, store, accounts }: Platform): void {
  const companies = companiesOf(store);
  const people = peopleOf(store);
  const media = createMedia(store);

  const named = (c: Request): Company => {
    const company = ownCompany(store, c);
    return company.id === c.req.param("id") ? company : refuse(403, "This company isn't yours", "FORBIDDEN");
  };

  api.get("/company/billing", (c) => c.json(wrapped(withCounts(store, ownCompany(store, c)))));

  api.put("/companies/:id", async (c) => {
    const company = named(c);
    const changes = await bodyOf(c, changeSchema);
    if (changes.logoUrl !== undefined && changes.logoUrl !== company.logoUrl) media.forget(company.logoUrl);
    const changed = companies.update(company.id, { ...changes, updatedAt: new Date().toISOString() });
    return c.json(wrapped(withCounts(store, changed ?? company)));
  });

  // Only stores the picture; a separate request sets it as the company's logo.
  api.post("/company/logo", async (c) => {
    ownCompany(store, c);
    const form = logoSchema.safeParse(await c.req.parseBody());
    if (!form.success) return refuse(400, "The form has no logo", "INVALID_BODY", form.error.issues);
    const { type } = form.data.logo;
    if (!type.startsWith("image/")) refuse(400, "The logo is no picture", "INVALID_IMAGE");
    const content = Buffer.from(await form.data.logo.arrayBuffer()).toString("base64");
    return c.json(wrapped({ logoUrl: media.keep(`data:${type};base64,${content}`) }));
  });

  api.delete("/companies/:id", async (c) => {
    const { id, name } = named(c);
    const { confirmName } = await bodyOf(c, z.object({ confirmName: z.string() }));
    if (confirmName !== name) refuse(400, "The name doesn't match", "NAME_MISMATCH");
    removeCompany({ store, accounts }, id);
    return c.json(wrapped({ id }));
  });

  api.get("/company/dashboard/stats", (c) => {
    const { id: companyId } = ownCompany(store, c);
    const coaches = people.filter((one) => one.role === "coach" && one.companyId === companyId);
    const [start, end] = thisWeek();
    const sessionsOf = (id: string) =>
      appointmentsOf(store).filter(({ coachId, status, scheduledAt }) => {
        const at = Date.parse(scheduledAt);
        return coachId === id && (status === "scheduled" || status === "pending") && at >= start && at < end;
      }).length;
    const coachRows = coaches.map(({ id }) => ({
      id,
      name: accounts.get(id)?.name,
      activeClients: assignmentsOf(store).filter((one) => one.coachId === id && one.status === "active")
        .length,
      sessionsThisWeek: sessionsOf(id),
    }));
    const joined = clientsOf(store, companyId).map(({ id }) => accounts.get(id)?.createdAt?.toISOString());
    const { coachCount, clientCount } = withCounts(store, ownCompany(store, c));
    return c.json(
      wrapped({
        totalPlayers: clientCount,
        totalCoaches: coachCount,
        activeAppointmentsThisWeek: coachRows.reduce((sum, row) => sum + row.sessionsThisWeek, 0),
        clientGrowth: [5, 4, 3, 2, 1, 0].map(monthBefore).map((month) => ({
          month,
          count: joined.filter((createdAt) => createdAt?.startsWith(month)).length,
        })),
        coachRows,
      }),
    );
  });
}
