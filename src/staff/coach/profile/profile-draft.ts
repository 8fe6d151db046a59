import { profileEntries } from "@/domain/coach-profile";
import { filterFields } from "@/domain/filter-fields";
import { enteredNumber, typedFigure } from "@/domain/numbers";
import type { CoachProfile, CurrentUser } from "@/domain/records";

export type SessionMode = NonNullable<CoachProfile["coachSessionMode"]>;

/** The profile as its form holds it: texts and numbers as texts. */
export interface ProfileDraft {
  name: string;
  phone: string;
  coachLocation: string;
  coachBio: string;
  coachBrandName: string;
  coachBrandTagline: string;
  coachSpecialties: string[];
  coachLanguages: string[];
  coachCertifications: string[];
  coachSessionMode: SessionMode;
  coachPricePerSession: string;
  coachExperience: string;
  coachIsVisible: boolean;
  isGlobalCoach: boolean;
}

const asText = (stored: unknown): string => String(enteredNumber(stored) ?? "");

export const draftOf = (user: CurrentUser, profile: CoachProfile): ProfileDraft => ({
  name: user.name ?? "",
  phone: user.phone ?? "",
  coachLocation: profile.coachLocation ?? "",
  coachBio: profile.coachBio ?? "",
  coachBrandName: profile.coachBrandName ?? "",
  coachBrandTagline: profile.coachBrandTagline ?? "",
  coachSpecialties: profileEntries(profile.coachSpecialties),
  coachLanguages: profileEntries(profile.coachLanguages),
  coachCertifications: profileEntries(profile.coachCertifications),
  coachSessionMode: profile.coachSessionMode ?? "online",
  coachPricePerSession: asText(profile.coachPricePerSession),
  coachExperience: asText(profile.coachExperience),
  coachIsVisible: Boolean(profile.coachIsVisible),
  isGlobalCoach: Boolean(profile.isGlobalCoach),
});

export const EMPTY_DRAFT = draftOf({}, {});

/** Like `typedFigure`, but an unchanged text gives the stored number. */
export const profileFigure = (text: string, stored: CoachProfile["coachExperience"]) =>
  text === asText(stored) ? enteredNumber(stored) : typedFigure(text, 2);

const textOrNull = (text: string): string | null => text.trim() || null;

/** The changes to the account and to the profile; null while a number is unreadable. */
export function changeOf(draft: ProfileDraft, changes: Partial<ProfileDraft>, stored: CoachProfile) {
  const price = profileFigure(draft.coachPricePerSession, stored.coachPricePerSession);
  const experience = profileFigure(draft.coachExperience, stored.coachExperience);
  if (price === undefined || experience === undefined) return null;
  const { name, phone, ...profile } = draft;
  const isChanged = (field: string) => field in changes;
  return {
    account: filterFields({ name: name.trim(), phone: textOrNull(phone) }, isChanged),
    profile: filterFields(
      {
        ...profile,
        coachBio: textOrNull(draft.coachBio),
        coachBrandName: textOrNull(draft.coachBrandName),
        coachBrandTagline: textOrNull(draft.coachBrandTagline),
        coachLocation: textOrNull(draft.coachLocation),
        coachPricePerSession: price,
        coachExperience: experience,
      },
      isChanged,
    ),
  };
}

/** The stored profile with the unsaved changes of the form. */
export const previewOf = (draft: ProfileDraft, stored: CoachProfile, user: CurrentUser): CoachProfile => ({
  ...stored,
  name: draft.name,
  image: user.image,
  coachBio: draft.coachBio,
  coachSpecialties: draft.coachSpecialties,
  coachLanguages: draft.coachLanguages,
  coachCertifications: draft.coachCertifications,
  coachLocation: draft.coachLocation,
  coachPricePerSession: profileFigure(draft.coachPricePerSession, stored.coachPricePerSession) ?? null,
});
