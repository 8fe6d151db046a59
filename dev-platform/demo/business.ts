import { type Match, matchesOf } from "../matches";
import { peopleOf } from "../people";
import { type Bill, billsOf } from "../resources/bills";
import { packagesOf } from "../resources/coach-money";
import type { Store } from "../store";
import { COMPANY_ID } from "./accounts";
import { dayBefore, momentBefore } from "./calendar";

const COACH = "user-sara";

/** Name, sessions, price and what it is. */
const PACKAGES = [
  ["First steps", 4, 180, "Four sessions to learn the lifts", false],
  ["Three months", 24, 890, "Twice a week, with a meal plan and a check-in every Sunday", true],
  ["Single session", 1, 49.5, "", false],
] as const;

/** Who asked, how many days ago, how that ended, and what they tell of themselves. */
const REQUESTS: [clientId: string, days: number, status: Match["status"], bio: string | null][] = [
  ["client-zeynep", 1, "PENDING", "I run, and would like to lift without fear of it."],
  ["client-hanna", 12, "ACCEPTED", "Back to training after a second child."],
  ["client-petra", 64, "MATCHED", null],
  ["user-lea", 130, "DECLINED", "Looking for somebody who knows about shoulders."],
];

const COMMON = { currency: "eur", clientReportedPaidAt: null, status: "open" } as const;

/** What a coach sells, who would like to be coached, and bills that aren't simply between a coach and a client. */
export function fillBusiness(store: Store): void {
  for (const [index, [name, sessions, price, description, isPopular]] of PACKAGES.entries())
    packagesOf(store).put({
      id: `package-${index + 1}`,
      coachId: COACH,
      name,
      sessions,
      price,
      description,
      isPopular,
    });

  const matches = store.table<Match>("coachMatches");
  for (const [clientId, days, status, bio] of REQUESTS) {
    matches.put({
      id: `match-${clientId}`,
      coachId: COACH,
      clientId,
      status,
      createdAt: momentBefore(days, 9),
    });
    peopleOf(store).update(clientId, { bio });
  }
  matchesOf(store);

  const bill = (
    fields: Pick<Bill, "id" | "number" | "clientId" | "issuerId" | "title" | "amount"> & Partial<Bill>,
  ) =>
    billsOf(store).put({
      ...COMMON,
      dueDate: dayBefore(-9),
      issuedAt: momentBefore(5, 9),
      createdAt: momentBefore(5, 9),
      ...fields,
    });
  bill({
    id: "bill-address",
    number: "2026-0064",
    clientId: null,
    clientEmail: "marta.oliveira@example.org",
    issuerId: COACH,
    title: "Talk about training after an injury, with a written plan for the first six weeks",
    amount: 75,
  });
  bill({
    id: "bill-former",
    number: "2025-0112",
    clientId: "client-ruben",
    issuerId: COACH,
    title: "Coaching, last month",
    amount: 120,
    status: "paid",
    paidAt: momentBefore(41, 9),
    dueDate: dayBefore(40),
    issuedAt: momentBefore(54, 9),
  });
  bill({
    id: "bill-company",
    number: "NL-2026-0007",
    clientId: "client-luis",
    issuerId: COMPANY_ID,
    title: "Membership, one quarter",
    amount: 210,
  });
}
