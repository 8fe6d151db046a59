import { fieldsWhere } from "@/domain/fields-where";
import { parseSpecializationKeys, serializeSpecializationKeys } from "@/domain/staff/coach-specialization";
import type { CompanyCoach } from "@/domain/staff/records";

export const coachForm = ({ name, email, phone, specialization, bio }: CompanyCoach = {}) => ({
  name: name ?? "",
  email: email ?? "",
  phone: phone ?? "",
  specialization: specialization ?? "",
  bio: bio ?? "",
  password: "",
});

export type CoachForm = ReturnType<typeof coachForm>;

/** A field that is missing in what is sent would never be saved. */
type CoachBody = Record<keyof CoachForm, unknown>;

const storedSpecialization = (text: string) => serializeSpecializationKeys(parseSpecializationKeys(text));

/** A new coach leaves out what wasn't filled in. */
export const newCoachBody = ({ name, email, password, phone, specialization, bio }: CoachForm) =>
  ({
    name,
    email: email.trim(),
    password,
    phone: phone || undefined,
    specialization: storedSpecialization(specialization) || undefined,
    bio: bio || undefined,
  }) satisfies CoachBody;

/** An edit sends what was changed and clears what was emptied: a coach may have changed the rest since. */
export const changedCoachBody = (changes: Partial<CoachForm>) => {
  const { name, email, phone, bio, password, specialization } = { ...coachForm(), ...changes };
  return fieldsWhere(
    {
      name,
      email: email.trim(),
      phone: phone || null,
      bio: bio || null,
      password,
      specialization: storedSpecialization(specialization),
    } satisfies CoachBody,
    (field) => field in changes,
  );
};
