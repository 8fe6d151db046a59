import type { NewAccount } from "../accounts";

/** Printed at the start: these accounts hold made-up data and guard nothing. */
export const DEMO_PASSWORD = process.env.KORVANE_DEMO_PASSWORD ?? "korvane-demo";

const COMPANY = "company-northlight";
const ready = {
  onboardingCompleted: true,
  onboardingStep: "storage",
  privacyPolicyAcceptedAt: "2026-01-05T08:00:00.000Z",
};

type DemoAccount = Omit<NewAccount, "password"> & { id: string; title: string };

/** The people to sign in as. */
export const DEMO_ACCOUNTS: DemoAccount[] = [
  {
    id: "user-mia",
    title: "a client without a coach",
    name: "Mia Berger",
    email: "mia@example.com",
    username: "mia",
    person: { ...ready },
  },
  {
    id: "user-jonas",
    title: "a client with a coach",
    name: "Jonas Keller",
    email: "jonas@example.com",
    username: "jonas",
    phone: "+49 151 5550101",
    person: { ...ready, coachId: "user-sara" },
  },
  {
    id: "user-lea",
    title: "a client with two-factor codes (printed here when needed)",
    name: "Lea Haddad",
    email: "lea@example.com",
    username: "lea",
    twoFactor: true,
    person: { ...ready },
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
      companyId: COMPANY,
      bio: "Strength and calm. Ten years on the platform.",
    },
  },
  {
    id: "user-daniel",
    title: "a company owner",
    name: "Daniel Roth",
    email: "daniel@example.com",
    username: "daniel",
    person: { ...ready, role: "coach", isCompanyOwner: true, companyId: COMPANY },
  },
  {
    id: "user-alex",
    title: "a superadmin",
    name: "Alex Morgan",
    email: "alex@example.com",
    username: "alex",
    person: { ...ready, role: "superadmin" },
  },
];
