import {
  isCoveredByKeys,
  parseSpecializationKeys,
  serializeSpecializationKeys,
} from "@/domain/coach-specialization";
import type { CompanyCoach } from "@/domain/records";

export const coachForm = ({ name, email, phone, specialization, bio }: CompanyCoach = {}) => ({
  name: name ?? "",
  email: email ?? "",
  phone: phone ?? "",
  specialization: specialization ?? "",
  bio: bio ?? "",
  password: "",
});

export type CoachForm = ReturnType<typeof coachForm>;

const storedSpecialization = (text: string) => serializeSpecializationKeys(parseSpecializationKeys(text));

/** A new coach leaves out what wasn't filled in. */
export const newCoachBody = ({ name, email, password, phone, specialization, bio }: CoachForm) => ({
  name,
  email: email.trim(),
  password,
  phone: phone || undefined,
  specialization: storedSpecialization(specialization) || undefined,
  bio: bio || undefined,
});

/**
 * An edit clears what was emptied. An older free text that nobody has touched stays: the keys would lose a part of it.
 */
export const changedCoachBody = (
  { name, email, password, phone, specialization, bio }: CoachForm,
  isSpecializationTouched: boolean,
) => ({
  name,
  email: email.trim(),
  phone: phone || null,
  bio: bio || null,
  ...(password && { password }),
  ...((isSpecializationTouched || isCoveredByKeys(specialization)) && {
    specialization: storedSpecialization(specialization),
  }),
});
