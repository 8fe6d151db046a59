import type { Platform } from "../app";
import { offerConsentsOf } from "../companies";
import { type Person, peopleOf } from "../people";
import { COMPANY_ID, DEMO_PASSWORD } from "./accounts";
import { momentBefore } from "./calendar";

/** Northlight's coaches and their fields of work. Two have free text from before there were keys. */
const COACHES: [id: string, specialization: string | null][] = [
  ["user-sara", "strength, personalTraining"],
  ["user-daniel", "personalTraining, nutrition"],
  ["coach-amira", "nutrition"],
  ["coach-maximilian", "Strength & Conditioning; triathlon"],
  ["coach-lu", null],
  ["coach-elena", "yoga, pilates, swimming, personalTraining"],
  ["coach-kwame", "boxing"],
  ["coach-hannah", "Back to sports after a birth"],
];

const left = (days: number): Partial<Person> => ({ companyLeftAt: momentBefore(days, 17) });

interface Member {
  id: string;
  name: string;
  since: number;
  person?: Partial<Person>;
  /** For members who agreed to offers: days since the last one, or null if there was none. */
  offered?: number | null;
}

const MEMBERS: Member[] = [
  { id: "client-clara", name: "Clara Nyström", since: 3 },
  { id: "client-faisal", name: "فيصل عبد الرحمن العتيبي", since: 20 },
  { id: "client-wilhelmine", name: "Wilhelmine Friederike von Hohenstein-Wittelsbach", since: 75 },
  { id: "client-bruno", name: "Bruno Keita", since: 33, person: { coachId: "coach-kwame" } },
  { id: "client-sofia", name: "Sofia Marchetti", since: 140, person: { coachId: "coach-elena" } },
  { id: "client-greta", name: "Greta Olsen", since: 420, person: left(60), offered: null },
  { id: "client-pavel", name: "Pavel Dvořák", since: 380, person: left(25), offered: 2 },
];

/** The people of the company that Daniel owns, and those who have left it. */
export async function fillCompany({ store, accounts }: Pick<Platform, "store" | "accounts">): Promise<void> {
  const people = peopleOf(store);
  for (const [id, specialization] of COACHES) people.update(id, { companyId: COMPANY_ID, specialization });
  for (const { id, name, since, person, offered } of MEMBERS) {
    const createdAt = momentBefore(since, 9);
    await accounts.add({
      id,
      name,
      email: `${id.replace("client-", "")}@example.com`,
      password: DEMO_PASSWORD,
      createdAt,
      person: {
        onboardingCompleted: true,
        onboardingStep: "storage",
        privacyPolicyAcceptedAt: createdAt,
        companyId: COMPANY_ID,
        ...person,
      },
    });
    if (offered === undefined) continue;
    const offeredAt = offered === null ? undefined : momentBefore(offered, 12);
    offerConsentsOf(store).put({ id, companyId: COMPANY_ID, accepted: true, offeredAt });
  }
  // Their coach has stopped; only one of them left the company too.
  people.update("client-ines", { companyId: COMPANY_ID });
  people.update("client-ruben", { companyId: COMPANY_ID, ...left(41) });
}
