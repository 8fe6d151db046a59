import { fieldsWhere } from "../fields-where";
import { parseTyped } from "../numbers";
import { type BodyValue, isInBounds } from "../nutrition/body-data";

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

const figure = (text: string) => parseTyped(text, DECIMALS) ?? undefined;

/** What is sent to add the client. What wasn't filled in is left out. */
export const buildNewClientBody = (form: ClientForm) => ({
  name: form.name.trim(),
  email: form.email.trim(),
  password: form.password,
  phone: form.phone || undefined,
  gender: form.gender || undefined,
  ageYears: figure(form.ageYears),
  heightCm: figure(form.heightCm),
  weightKg: figure(form.weightKg),
  goal: form.goal || undefined,
  activityLevel: form.activityLevel || undefined,
  coachId: form.coachId || undefined,
});

/** What was changed of a client's account, as it is stored. An emptied password keeps the present one. */
export const changedAccount = ({ name, email, phone, password }: Partial<ClientForm>) =>
  fieldsWhere(
    {
      name: name?.trim(),
      email: email?.trim(),
      phone: phone === "" ? null : phone,
      password: password || undefined,
    },
    (_, value) => value !== undefined,
  );
