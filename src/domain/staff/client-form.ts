import { fieldsWhere } from "../fields-where";
import { parseTyped } from "../numbers";
import { type BodyValue, isInBounds } from "../nutrition/body-data";
import { pickedFrom } from "../picked";
import type { CoachClient } from "./records";

/** What staff type about a client: figures stay text until they are sent. */
export interface ClientForm {
  /** None for a client who is to be added. */
  id: string | null;
  name: string;
  email: string;
  /** While editing, none keeps the present one. */
  password: string;
  phone: string;
  gender: string;
  ageYears: string;
  heightCm: string;
  weightKg: string;
  goal: string;
  activityLevel: string;
  coachId: string;
  /** Who has coached the client so far: another one can take over, but not nobody. */
  originalCoachId?: string;
  assignmentStatus: string;
}

export const CLIENT_BODY_FIELDS = ["ageYears", "heightCm", "weightKg"] as const satisfies BodyValue[];
export type ClientBodyField = (typeof CLIENT_BODY_FIELDS)[number];

export const SHORTEST_NEW_PASSWORD = 8;

/** An empty form, with the fields that are known already. Others than those of the form stay in it. */
export const emptyClientForm = <Known extends Partial<ClientForm>>(known?: Known): ClientForm & Known => ({
  id: null,
  name: "",
  email: "",
  password: "",
  phone: "",
  gender: "",
  ageYears: "",
  heightCm: "",
  weightKg: "",
  goal: "",
  activityLevel: "",
  coachId: "",
  assignmentStatus: "active",
  ...(known as Known),
});

const DECIMALS = 3;

/** Something is typed that is no such figure of a person. */
export function isBodyFieldWrong(field: ClientBodyField, text: string): boolean {
  if (text === "") return false;
  const value = parseTyped(text, DECIMALS);
  return value === null || !isInBounds(field, value);
}

const KINDS_OF_CHARACTERS = [/[A-Z]/, /[a-z]/, /[0-9]/, /[^A-Za-z0-9]/];

/** No password is fine too: the form then keeps the old one. */
export const isStrongPassword = (password: string | null | undefined): boolean =>
  !password || (password.length >= 12 && KINDS_OF_CHARACTERS.every((kind) => kind.test(password)));

export const isPasswordWrong = ({ id, password }: ClientForm): boolean =>
  id === null ? password !== "" && password.length < SHORTEST_NEW_PASSWORD : !isStrongPassword(password);

export function canSaveClientForm(form: ClientForm): boolean {
  if (!form.name.trim() || !form.email.trim() || isPasswordWrong(form)) return false;
  if (form.id !== null) return true;
  return form.password !== "" && !CLIENT_BODY_FIELDS.some((field) => isBodyFieldWrong(field, form[field]));
}

type Way = (typed: string) => unknown;

interface Ways {
  make: Way | null;
  /** "profile" for what an edit doesn't show, since it belongs to the client's nutrition profile by then. */
  change: Way | "profile" | null;
}

const trimmed = (text: string) => text.trim();
const asTyped = (text: string) => text;
const ifFilled = (text: string) => text || undefined;
const orNull = (text: string) => text || null;
const figure = (text: string) => parseTyped(text, DECIMALS) ?? undefined;

/** How each field goes out with a new client, and with a changed one; null where it doesn't. */
const WAYS = {
  id: { make: null, change: null },
  name: { make: trimmed, change: trimmed },
  email: { make: trimmed, change: trimmed },
  password: { make: asTyped, change: ifFilled },
  phone: { make: ifFilled, change: orNull },
  gender: { make: ifFilled, change: "profile" },
  ageYears: { make: figure, change: "profile" },
  heightCm: { make: figure, change: "profile" },
  weightKg: { make: figure, change: "profile" },
  goal: { make: ifFilled, change: "profile" },
  activityLevel: { make: ifFilled, change: "profile" },
  coachId: { make: ifFilled, change: ifFilled },
  originalCoachId: { make: null, change: null },
  // Has a request of its own.
  assignmentStatus: { make: null, change: null },
} satisfies Record<keyof ClientForm, Ways>;

type Field = keyof typeof WAYS;
type ChangedField = { [Name in Field]: (typeof WAYS)[Name]["change"] extends Way ? Name : never }[Field];

const sent = (when: keyof Ways, typed: Partial<ClientForm>): object =>
  Object.fromEntries(
    Object.entries(WAYS).flatMap(([field, { [when]: way }]) =>
      field in typed && typeof way === "function" ? [[field, way(typed[field as Field] ?? "")]] : [],
    ),
  );

/** What is sent to add the client. What wasn't filled in is undefined: so a second try knows what was emptied. */
export const buildNewClientBody = (form: ClientForm) => sent("make", form) as { email: string };

/** What was changed of a client's account, as it is stored. An emptied password keeps the present one. */
export const changedAccount = (changes: Partial<ClientForm>): object =>
  fieldsWhere(sent("change", changes), (_, value) => value !== undefined);

/** Whether a client who is there already has it in the nutrition profile. */
export const isInProfile = (field: string): boolean => pickedFrom<Ways>(WAYS, field)?.change === "profile";

/** What the form of a stored client shows of the account. */
export const storedAccount = ({ id, name, email, phone }: CoachClient) =>
  ({
    id: id ?? "",
    name: name ?? "",
    email: email ?? "",
    phone: phone ?? "",
    // Nobody can read a password, and only a company's list says who coaches a client.
  }) satisfies Record<"id" | Exclude<ChangedField, "password" | "coachId">, string>;
