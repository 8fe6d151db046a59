import type { NewAccount } from "../accounts";
import { doneBefore, momentBefore } from "./calendar";

/** Printed at the start: these accounts hold made-up data and guard nothing. */
export const DEMO_PASSWORD = process.env.KORVANE_DEMO_PASSWORD ?? "korvane-demo";

export const COMPANY_ID = "company-northlight";

const ready = {
  onboardingCompleted: true,
  onboardingStep: "storage",
  privacyPolicyAcceptedAt: momentBefore(300, 9),
};

type DemoAccount = Omit<NewAccount, "password"> & { id: string; username: string; title: string };

/** The people to sign in as. */
export const DEMO_ACCOUNTS: DemoAccount[] = [
  {
    id: "user-mia",
    title: "a client without a coach",
    name: "Mia Berger",
    email: "mia@example.com",
    username: "mia",
    person: ready,
  },
  {
    id: "user-jonas",
    title: "a client with a coach",
    name: "Jonas Keller",
    email: "jonas@example.com",
    username: "jonas",
    phone: "+49 151 5550101",
    person: {
      ...ready,
      coachId: "user-sara",
      notificationTopics: { workout_reminder: true, coach_messages: true },
    },
  },
  {
    id: "user-noah",
    title: "a client whose coaching has ended",
    name: "Noah Vogt",
    email: "noah@example.com",
    username: "noah",
    person: {
      ...ready,
      companyId: COMPANY_ID,
      companyLeftAt: momentBefore(2, 17),
      endedCoaching: { id: "coaching-noah", endedAt: momentBefore(2, 17), coachName: "Sara Lindt" },
    },
  },
  {
    id: "user-lea",
    title: "a client with two-factor codes",
    name: "Lea Haddad",
    email: "lea@example.com",
    username: "lea",
    twoFactor: true,
    person: ready,
  },
  {
    id: "user-ben",
    title: "a client with a meal plan of his own",
    name: "Ben Sommer",
    email: "ben@example.com",
    username: "ben",
    person: ready,
  },
  {
    id: "user-yusuf",
    title: "a client in Ramadan mode",
    name: "Yusuf Demir",
    email: "yusuf@example.com",
    username: "yusuf",
    person: ready,
  },
  {
    id: "user-rosa",
    title: "a client whose coach looks at what she logs",
    name: "Rosa Marin",
    email: "rosa@example.com",
    username: "rosa",
    person: { ...ready, coachId: "user-daniel" },
  },
  {
    id: "user-tom",
    title: "a client with a coach and nothing planned for today",
    name: "Tom Halvorsen",
    email: "tom@example.com",
    username: "tom",
    person: { ...ready, coachId: "user-daniel" },
  },
  {
    id: "user-ida",
    title: "a client with a weekly workout, whose coach has yet to make a meal plan",
    name: "Ida Castell",
    email: "ida@example.com",
    username: "ida",
    person: { ...ready, coachId: "user-daniel" },
  },
  {
    id: "user-emma",
    title: "a client in the middle of the first questions",
    name: "Emma Novak",
    email: "emma@example.com",
    username: "emma",
    createdAt: doneBefore(0, 8),
    person: { onboardingStep: "training", privacyPolicyAcceptedAt: doneBefore(0, 8) },
  },
  {
    id: "user-sara",
    title: "a coach",
    name: "Sara Lindt",
    email: "sara@example.com",
    username: "sara",
    person: {
      ...ready,
      role: "coach",
      companyId: COMPANY_ID,
      bio: "Strength without hurry. Ten years on the platform.",
    },
  },
  {
    id: "user-daniel",
    title: "a company owner",
    name: "Daniel Roth",
    email: "daniel@example.com",
    username: "daniel",
    person: { ...ready, role: "coach", isCompanyOwner: true, companyId: COMPANY_ID },
  },
  {
    id: "user-alex",
    title: "a superadmin",
    name: "Alex Morgan",
    email: "alex@example.com",
    username: "alex",
    person: { ...ready, role: "superadmin" },
  },
  {
    id: "user-kim",
    title: "someone whose role the app doesn't serve",
    name: "Kim Ferrer",
    email: "kim@example.com",
    username: "kim",
    person: { ...ready, role: "editor" },
  },
];
