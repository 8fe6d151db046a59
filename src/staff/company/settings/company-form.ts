import type { Company } from "@/domain/staff/records";

const FIELDS = ["name", "email", "phone", "address", "logoUrl"] as const;

export type CompanyProfileForm = Record<(typeof FIELDS)[number], string>;

export const companyForm = (company: Company): CompanyProfileForm =>
  Object.fromEntries(FIELDS.map((field) => [field, company[field] ?? ""])) as CompanyProfileForm;

/** The changes as they are stored, with null for an emptied field. */
export const changedCompany = (changes: Partial<CompanyProfileForm>): Partial<Company> =>
  Object.fromEntries(Object.entries(changes).map(([field, typed]) => [field, typed.trim() || null]));
