import type { Platform } from "../app";
import { type Assignment, assignmentsOf } from "../assignments";
import { createMedia } from "../media";
import { billsOf } from "../resources/bills";
import { appointmentsOf } from "../resources/sessions";
import { workoutTable } from "../workouts";
import { DEMO_PASSWORD } from "./accounts";
import { dayBefore, momentBefore } from "./calendar";
import { fillCoachPlans } from "./coach-plans";

interface DemoClient {
  id: string;
  name: string;
  status: Assignment["status"];
  /** Percentage of a month's workouts that were completed; null without a plan. */
  adherence: number | null;
  hasPortrait?: boolean;
  phone?: string;
  /** Days since the coaching began. */
  since: number;
  followUp?: number;
}

/** The other clients of Jonas's coach. */
const CLIENTS: DemoClient[] = [
  {
    id: "client-amelie",
    name: "Amelie Fontaine",
    status: "active",
    adherence: 92,
    hasPortrait: true,
    since: 210,
    followUp: 14,
  },
  {
    id: "client-karim",
    name: "كريم منصور",
    status: "active",
    adherence: 42,
    phone: "+43 660 5550102",
    since: 95,
    followUp: 7,
  },
  {
    id: "client-petra",
    name: "Petra Wagner-Hohenstein von der Au",
    status: "active",
    adherence: 67,
    since: 64,
  },
  {
    id: "client-luis",
    name: "Luis Ortega",
    status: "active",
    adherence: 75,
    hasPortrait: true,
    since: 41,
  },
  { id: "client-hanna", name: "Hanna Lind", status: "active", adherence: null, since: 12, followUp: 10 },
  {
    id: "client-theo",
    name: "Theo Brandt",
    status: "active",
    adherence: 17,
    phone: "+49 151 5550103",
    since: 180,
  },
  {
    id: "client-mara",
    name: "Mara Iversen",
    status: "paused",
    adherence: 33,
    hasPortrait: true,
    since: 320,
  },
  { id: "client-oskar", name: "Oskar Nowak", status: "paused", adherence: null, since: 150 },
  {
    id: "client-zeynep",
    name: "Zeynep Kaya",
    status: "pending",
    adherence: null,
    phone: "+43 660 5550104",
    since: 1,
  },
  { id: "client-ruben", name: "Ruben Haas", status: "inactive", adherence: 8, since: 400 },
  { id: "client-ines", name: "Inês Carvalho", status: "inactive", adherence: null, since: 500 },
];

const COACH = "user-sara";
const WORKOUTS_A_MONTH = 12;

/** Days from today, hour, minute, minutes long, whose, kind and status. */
const APPOINTMENTS = [
  [0, 6, 30, 45, "client-amelie", "online", "completed"],
  [0, 10, 0, 60, "client-karim", "in_person", "scheduled"],
  [0, 10, 0, 30, "client-hanna", "consultation", "pending"],
  [0, 16, 30, 90, "client-petra", "in_person", "scheduled"],
  [0, 20, 15, 15, "client-theo", "follow_up", "scheduled"],
  [0, 12, 0, 60, "client-luis", "online", "cancelled"],
  [1, 9, 0, 75, "client-luis", "online", "scheduled"],
  [1, 23, 30, 60, "client-theo", "follow_up", "scheduled"],
] as const;

/** Whose, amount and days until it is due. */
const BILLS = [
  ["client-theo", 240, -12],
  ["client-karim", 120, 0],
  ["client-petra", 89.5, 6],
] as const;

/** A month of workouts, with the given percentage completed. */
function fillMonth(store: Platform["store"], clientId: string, adherence: number): void {
  const done = Math.round((adherence / 100) * WORKOUTS_A_MONTH);
  for (let index = 0; index < WORKOUTS_A_MONTH; index++) {
    const workoutDate = momentBefore(1 + index * 2, 18);
    workoutTable(store).put({
      id: `workout-${clientId}-${index}`,
      clientId,
      name: "Full body",
      workoutDate,
      createdAt: workoutDate,
      // Clients with a low adherence haven't trained lately.
      isCompleted: index >= WORKOUTS_A_MONTH - done,
      duration: 50,
      exercises: [],
    });
  }
}

/** Clients of every kind, and what a coach's day is made of. */
export async function fillClients({ store, accounts }: Pick<Platform, "store" | "accounts">): Promise<void> {
  const media = createMedia(store);
  const assignments = store.table<Assignment>("assignments");
  for (const { id, name, status, adherence, hasPortrait, phone, since, followUp = null } of CLIENTS) {
    const isCoached = status === "active" || status === "paused";
    await accounts.add({
      id,
      name,
      phone,
      email: `${id.replace("client-", "")}@example.com`,
      password: DEMO_PASSWORD,
      createdAt: momentBefore(since, 9),
      image: hasPortrait ? media.keepMotif({ personId: id, kind: "portrait" }) : undefined,
      person: {
        onboardingCompleted: true,
        onboardingStep: "storage",
        privacyPolicyAcceptedAt: momentBefore(since, 9),
        coachId: isCoached ? COACH : null,
        requestedCoachId: status === "pending" ? COACH : null,
      },
    });
    assignments.put({
      id: `assignment-${COACH}-${id}`,
      coachId: COACH,
      clientId: id,
      status,
      followUpIntervalDays: followUp,
      createdAt: momentBefore(since, 9),
    });
    if (adherence !== null) fillMonth(store, id, adherence);
  }
  // Two of Daniel's clients.
  fillMonth(store, "user-rosa", 83);
  fillMonth(store, "user-tom", 58);
  assignmentsOf(store).update(`assignment-${COACH}-user-jonas`, { createdAt: momentBefore(240, 9) });

  for (const [index, [days, hour, minute, duration, clientId, sessionType, status]] of APPOINTMENTS.entries())
    appointmentsOf(store).put({
      id: `appointment-client-${index}`,
      coachId: COACH,
      clientId,
      scheduledAt: momentBefore(-days, hour, minute),
      duration,
      sessionType,
      status,
    });

  for (const [index, [clientId, amount, days]] of BILLS.entries())
    billsOf(store).put({
      id: `bill-${clientId}`,
      clientId,
      issuerId: COACH,
      amount,
      currency: "eur",
      title: "Coaching, one month",
      dueDate: dayBefore(-days),
      status: days < 0 ? "overdue" : "open",
      number: `2026-${String(60 + index).padStart(4, "0")}`,
      clientReportedPaidAt: null,
      issuedAt: momentBefore(14 - days, 9),
      createdAt: momentBefore(14 - days, 9),
    });

  fillCoachPlans(store);
}
