import { randomUUID } from "node:crypto";
import { z } from "zod";
import type { BankDetails } from "@/domain/records";
import type { CoachPackage } from "@/domain/staff/records";
import { bodyOf, found, type Platform, type Request, refuse, signedIn, wrapped } from "../app";
import { assignmentsOf } from "../assignments";
import { peopleOf } from "../people";
import type { FieldsOf } from "../shapes";
import type { Row, Store } from "../store";
import { bankDetailsOf } from "./bills";

export type SessionPackage = Row & {
  coachId: string;
  name: string;
  sessions: number;
  price: number;
  description: string;
  isPopular: boolean;
};
export const packagesOf = (store: Store) => store.table<SessionPackage>("coachPackages");

const packageSchema = z.object({
  name: z.string().trim().min(1),
  sessions: z.number().positive(),
  price: z.number().nonnegative(),
  description: z.string().default(""),
  isPopular: z.boolean().default(false),
} satisfies FieldsOf<CoachPackage>);
const bankSchema = z.object({
  accountHolder: z.string(),
  iban: z.string(),
  bic: z.string(),
  bankName: z.string(),
} satisfies FieldsOf<BankDetails>);

const plain = (typed: string) => typed.replace(/\s/g, "").toUpperCase();

/** Validates the check digits: letters count as numbers from 10 on, and the remainder modulo 97 is 1. */
function isIban(iban: string): boolean {
  if (!/^[A-Z]{2}\d{2}[A-Z\d]{11,30}$/.test(iban)) return false;
  const digits = [...`${iban.slice(4)}${iban.slice(0, 4)}`].map((sign) => Number.parseInt(sign, 36)).join("");
  return BigInt(digits) % 97n === 1n;
}

/** What a coach sells, and where the money goes. */
export function registerCoachMoney({ api, store }: Platform): void {
  const packages = packagesOf(store);

  const coachOf = (c: Request): string => {
    const id = signedIn(c);
    if (peopleOf(store).get(id)?.role !== "coach") refuse(403, "Only coaches sell sessions", "FORBIDDEN");
    return id;
  };
  const ownPackage = (c: Request): SessionPackage => {
    const me = coachOf(c);
    const one = packages.get(c.req.param("id") ?? "");
    return found(one?.coachId === me ? one : null, "Package");
  };

  api.get("/coach/packages", (c) => {
    const me = coachOf(c);
    return c.json(wrapped(packages.filter(({ coachId }) => coachId === me)));
  });

  api.post("/coach/packages", async (c) => {
    const coachId = coachOf(c);
    const fields = await bodyOf(c, packageSchema);
    return c.json(wrapped(packages.put({ ...fields, id: randomUUID(), coachId })), 201);
  });

  api.patch("/coach/packages/:id", async (c) => {
    const { id } = ownPackage(c);
    return c.json(wrapped(packages.update(id, await bodyOf(c, packageSchema))));
  });

  api.delete("/coach/packages/:id", (c) => {
    const { id } = ownPackage(c);
    packages.remove(id);
    return c.json(wrapped({ id }));
  });

  api.get("/coach/revenue-overview", (c) => {
    const me = coachOf(c);
    const prices = packages.filter(({ coachId }) => coachId === me).map(({ price }) => price);
    const clients = assignmentsOf(store).filter(
      ({ coachId, status }) => coachId === me && status === "active",
    );
    const average = prices.reduce((sum, price) => sum + price, 0) / Math.max(prices.length, 1);
    return c.json(
      wrapped({
        mrr: Math.round(average * clients.length * 100) / 100,
        activeClients: clients.length,
        packages: prices.length,
      }),
    );
  });

  api.get("/coach/bank-details", (c) => {
    const { id: _id, ...details } = bankDetailsOf(store).get(coachOf(c)) ?? { id: "" };
    return c.json(wrapped(details));
  });

  api.put("/coach/bank-details", async (c) => {
    const id = coachOf(c);
    const typed = await bodyOf(c, bankSchema);
    const [iban, bic] = [plain(typed.iban), plain(typed.bic)];
    if (!isIban(iban)) refuse(400, "This is no IBAN", "INVALID_IBAN");
    if (bic && !/^[A-Z]{6}[A-Z\d]{2}([A-Z\d]{3})?$/.test(bic)) refuse(400, "This is no BIC", "INVALID_BIC");
    const { id: _id, ...details } = bankDetailsOf(store).put({ ...typed, id, iban, bic });
    return c.json(wrapped(details));
  });
}
