import type { Row, Store } from "./store";

/** What the platform knows about a person beyond their `Account`. */
export type Person = Row & {
  /** The app has no screens for an editor, who works elsewhere. */
  role: "client" | "coach" | "superadmin" | "editor";
  bio: string | null;
  language: "en" | "de" | "ar";
  dataStorageMode: "server" | "local";
  mustMoveToServer: boolean;
  isCompanyOwner: boolean;
  /** A coach's company. A client's own counts only if their coach has none, and stays after the client has left it. */
  companyId: string | null;
  companyLeftAt: string | null;
  /** A coach's fields of work, as comma-separated keys. */
  specialization: string | null;
  /** The client's coach, and the coach who hasn't answered yet. */
  coachId: string | null;
  requestedCoachId: string | null;
  endedCoaching: { id: string; endedAt: string; coachName: string } | null;
  onboardingStep: string;
  onboardingCompleted: boolean;
  privacyPolicyAcceptedAt: string | null;
  notificationTopics: Record<string, boolean>;
};

export const peopleOf = (store: Store) => store.table<Person>("people");

export const newPerson = (id: string, fields: Partial<Omit<Person, "id">> = {}): Person => ({
  id,
  role: "client",
  bio: null,
  language: "en",
  dataStorageMode: "server",
  mustMoveToServer: false,
  isCompanyOwner: false,
  companyId: null,
  companyLeftAt: null,
  specialization: null,
  coachId: null,
  requestedCoachId: null,
  endedCoaching: null,
  onboardingStep: "basics",
  onboardingCompleted: false,
  privacyPolicyAcceptedAt: null,
  notificationTopics: {},
  ...fields,
});
