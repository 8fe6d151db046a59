import type { Supplement } from "@/domain/nutrition/records";
import { changedOf } from "@/domain/staff/console-catalogue";
import { asRecord } from "@/domain/values";

/** The form fields of a coach's own supplement. */
export interface CatalogueItem {
  nameEn: string;
  nameAr: string;
  nameDe: string;
  brand: string;
  category: string;
  dosage: string;
}

const GENERAL = "general";

export const NEW_ITEM: CatalogueItem = {
  nameEn: "",
  nameAr: "",
  nameDe: "",
  brand: "",
  category: GENERAL,
  dosage: "",
};

export function itemFrom({ name, brand, category, dosage }: Supplement): CatalogueItem {
  const names = asRecord(name) as Record<string, string | null>;
  return {
    nameEn: names.en ?? "",
    nameAr: names.ar ?? "",
    nameDe: names.de ?? "",
    brand: brand ?? "",
    category: category || GENERAL,
    dosage: dosage ?? "",
  };
}

const typed = (text: string): string | undefined => text.trim() || undefined;

/**
 * The body to send. For an existing supplement, an emptied brand or dosage is null, as missing fields stay unchanged.
 */
export function itemToPayload(item: CatalogueItem, isNew: boolean): Supplement {
  const missing = isNew ? undefined : null;
  return {
    name: {
      en: item.nameEn.trim(),
      ...(typed(item.nameAr) && { ar: item.nameAr.trim() }),
      ...(typed(item.nameDe) && { de: item.nameDe.trim() }),
    },
    brand: typed(item.brand) ?? missing,
    category: typed(item.category) ?? GENERAL,
    dosage: typed(item.dosage) ?? missing,
    status: "approved",
    // `satisfies` reports a forgotten form field, which would never be saved.
  } satisfies Record<Exclude<keyof CatalogueItem, `name${string}`> | "name" | "status", unknown>;
}

/** The body for an existing supplement: only the changes, but all names together. */
export const changedItem = (latest: Supplement, changes: Partial<CatalogueItem>): Supplement => {
  const { status, ...body } = itemToPayload({ ...itemFrom(latest), ...changes }, false);
  return { ...changedOf(body, changes), status };
};
