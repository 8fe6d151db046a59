import type { LocalizedText } from "@/i18n/translate";
import { filterFields } from "../filter-fields";
import type { Supplement } from "../nutrition/records";
import type { Exercise } from "../training/records";
import { namesOf, parseLocalizedName } from "./console-foods";
import { localized } from "./console-texts";

// Supplements and exercises of the library as the superadmin edits them. An edit sends only the changed fields, with
// null for a cleared one, since the server keeps missing fields.

interface Names {
  nameEn: string;
  nameAr: string;
  nameDe: string;
}

/** Requires every field of the form: one that is missing in the body would never be saved. */
type BodyOf<Form> = Record<Exclude<keyof Form, keyof Names> | "name", unknown>;

/** The names are sent together, including stored ones in other languages. Empty Arabic and German ones are left out. */
const nameFrom = ({ nameEn, nameAr, nameDe }: Names, stored: LocalizedText) => {
  const { en: _en, ar: _ar, de: _de, ...others } = parseLocalizedName(stored);
  return {
    ...others,
    en: nameEn.trim(),
    ...(nameAr.trim() && { ar: nameAr.trim() }),
    ...(nameDe.trim() && { de: nameDe.trim() }),
  };
};

const isNameIn = (changes: Partial<Names>): boolean =>
  ["nameEn", "nameAr", "nameDe"].some((field) => field in changes);

/** The fields of a body that belong to changed fields of the form. */
export function changedOf<Body extends object>(body: Body, changes: Partial<Names>): Partial<Body> {
  return filterFields(body, (field) => (field === "name" ? isNameIn(changes) : field in changes));
}

const withoutEmpty = <Body extends { name: object }>(body: Body) =>
  filterFields(body, (_, value) => value !== null) as Partial<Body> & Pick<Body, "name">;

export const supplementToForm = (supplement: Supplement) => ({
  ...namesOf(supplement.name),
  brand: supplement.brand ?? "",
  category: supplement.category ?? "",
  status: supplement.status || "approved",
});
export type SupplementForm = ReturnType<typeof supplementToForm>;

const supplementBody = ({ brand, category, status, ...names }: SupplementForm, stored?: LocalizedText) =>
  ({
    name: nameFrom(names, stored),
    brand: brand.trim() || null,
    category: category.trim() || "general",
    status,
  }) satisfies BodyOf<SupplementForm>;

export const newSupplement = (form: SupplementForm) => withoutEmpty(supplementBody(form));
export const changedSupplement = (
  form: SupplementForm,
  changes: Partial<SupplementForm>,
  { name }: Supplement,
) => changedOf(supplementBody(form, name), changes);

export const exerciseToForm = (exercise: Exercise) => {
  const names = namesOf(exercise.name);
  return {
    ...names,
    // An exercise may lack an English name, but needs one: another language fills in.
    nameEn: names.nameEn || localized(parseLocalizedName(exercise.name)),
    category: exercise.category ?? "",
    bodyPart: exercise.bodyPart ?? "",
    equipment: exercise.equipment ?? "",
    difficulty: exercise.difficulty ?? "",
  };
};
export type ExerciseForm = ReturnType<typeof exerciseToForm>;

const exerciseBody = (
  { category, bodyPart, equipment, difficulty, ...names }: ExerciseForm,
  stored?: LocalizedText,
) =>
  ({
    name: nameFrom(names, stored),
    category: category.trim(),
    bodyPart: bodyPart.trim(),
    equipment: equipment.trim() || null,
    difficulty: difficulty.trim() || null,
  }) satisfies BodyOf<ExerciseForm>;

export const newExercise = (form: ExerciseForm) => withoutEmpty(exerciseBody(form));
export const changedExercise = (form: ExerciseForm, changes: Partial<ExerciseForm>, { name }: Exercise) =>
  changedOf(exerciseBody(form, name), changes);
