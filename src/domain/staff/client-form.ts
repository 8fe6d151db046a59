import { filterFields } from "../filter-fields";
import { lookUp } from "../look-up";
import { parseTyped } from "../numbers";
import { type BodyValue, isInBounds } from "../nutrition/body-data";
import type { CoachClient } from "./records";

/** The form for a client; numbers stay text until they are sent. */
export interface ClientForm {
  /** Null for a new client. */
  id: string | null;
  name: string;
  email: string;
  /** Empty keeps the current password when editing. */
  password: string;
  phone: string;
  gender: string;
  ageYears: string;
  heightCm: string;
  weightKg: string;
  goal: string;
  activityLevel: string;
  coachId: string;
  /** The client's current coach, who can be replaced but not removed. */
  originalCoachId?: string;
  assignmentStatus: string;
}

export const CLIENT_BODY_FIELDS = ["ageYears", "heightCm", "weightKg"] as const satisfies BodyValue[];
export type ClientBodyField = (typeof CLIENT_BODY_FIELDS)[number];

export const SHORTEST_NEW_PASSWORD = 8;

/** An empty form with the known fields filled in. Additional fields are kept. */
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

/** Whether a body value is invalid or out of range. */
export function isBodyFieldWrong(field: ClientBodyField, text: string): boolean {
  if (text === "") return false;
  const value = parseTyped(text, DECIMALS);
  return value === null || !isInBounds(field, value);
}

const KINDS_OF_CHARACTERS = [/[A-Z]/, /[a-z]/, /[0-9]/, /[^A-Za-z0-9]/];

/** An empty password is valid, too: the form then keeps the old one. */
export const isStrongPassword = (password: string | null | undefined): boolean =>
  !password || (password.length >= 12 && KINDS_OF_CHARACTERS.every((kind) => kind.test(password)));

export const isPasswordWrong = ({ id, password }: ClientForm): boolean =>
  id === null ? password !== "" && password.length < SHORTEST_NEW_PASSWORD : !isStrongPassword(password);

export function canSaveClientForm(form: ClientForm): boolean {
  if (!form.name.trim() || !form.email.trim() || isPasswordWrong(form)) return false;
  if (form.id !== null) return true;
  return form.password !== "" && !CLIENT_BODY_FIELDS.some((field) => isBodyFieldWrong(field, form[field]));
}

type Converter = (typed: string) => unknown;

interface Converters {
  make: Converter | null;
  /** "profile" for fields that an edit doesn't show, since they then belong to the client's nutrition profile. */
  change: Converter | "profile" | null;
}

const trimmed = (text: string) => text.trim();
const asTyped = (text: string) => text;
const ifFilled = (text: string) => text || undefined;
const orNull = (text: string) => text || null;
const figure = (text: string) => parseTyped(text, DECIMALS) ?? undefined;

/** How each field is converted for the request that creates or changes a client; null if it isn't sent. */
const CONVERTERS = {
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
} satisfies Record<keyof ClientForm, Converters>;

type Field = keyof typeof CONVERTERS;
type ChangedField = {
  [Name in Field]: (typeof CONVERTERS)[Name]["change"] extends Converter ? Name : never;
}[Field];

const convertedFor = (request: keyof Converters, typed: Partial<ClientForm>): object =>
  Object.fromEntries(
    Object.entries(CONVERTERS).flatMap(([field, { [request]: convert }]) =>
      field in typed && typeof convert === "function" ? [[field, convert(typed[field as Field] ?? "")]] : [],
    ),
  );

/**
 * The request body that adds a client. Empty fields are undefined, so that a retry can tell which ones were cleared.
 */
export const buildNewClientBody = (form: ClientForm) => convertedFor("make", form) as { email: string };

/** The changed account fields as they are stored. An emptied password keeps the current one. */
export const changedAccount = (changes: Partial<ClientForm>): object =>
  filterFields(convertedFor("change", changes), (_, value) => value !== undefined);

/** Whether a field of an existing client belongs to the nutrition profile. */
export const isInProfile = (field: string): boolean =>
  lookUp<Converters>(CONVERTERS, field)?.change === "profile";

/** The account fields shown in the form of an existing client. */
export const storedAccount = ({ id, name, email, phone }: CoachClient) =>
  ({
    id: id ?? "",
    name: name ?? "",
    email: email ?? "",
    phone: phone ?? "",
    // Passwords can't be read, and only a company's list contains the client's coach.
  }) satisfies Record<"id" | Exclude<ChangedField, "password" | "coachId">, string>;
