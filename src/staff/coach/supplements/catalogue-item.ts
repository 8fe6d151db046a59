import type { Supplement } from "@/domain/nutrition/records";
import { changedOf } from "@/domain/staff/console-catalogue";
import { fieldsOf } from "@/domain/values";

/** A supplement of the team's list as it is typed. */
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
  const names = fieldsOf(name) as Record<string, string | null>;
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

/** What is sent. Emptied on a supplement that exists, brand and dose go as null, for what isn't sent stays. */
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
    // A field that is missing here would never be saved.
  } satisfies Record<Exclude<keyof CatalogueItem, `name${string}`> | "name" | "status", unknown>;
}

/** Of a supplement that exists only the changes are sent; the names go together. */
export const changedItem = (latest: Supplement, changes: Partial<CatalogueItem>): Supplement => {
  const { status, ...body } = itemToPayload({ ...itemFrom(latest), ...changes }, false);
  return { ...changedOf(body, changes), status };
};
