import { filterFields } from "@/domain/filter-fields";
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

/** For `satisfies`, which reports a forgotten form field: it would never be saved. */
type CoachBody = Record<keyof CoachForm, unknown>;

const storedSpecialization = (text: string) => serializeSpecializationKeys(parseSpecializationKeys(text));

/** The body for a new coach, without empty fields. */
export const newCoachBody = ({ name, email, password, phone, specialization, bio }: CoachForm) =>
  ({
    name,
    email: email.trim(),
    password,
    phone: phone || undefined,
    specialization: storedSpecialization(specialization) || undefined,
    bio: bio || undefined,
  }) satisfies CoachBody;

/**
 * The body for an edit: only the changes, with null for emptied fields, as the coach may have changed the rest since.
 */
export const changedCoachBody = (changes: Partial<CoachForm>) => {
  const { name, email, phone, bio, password, specialization } = { ...coachForm(), ...changes };
  return filterFields(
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
