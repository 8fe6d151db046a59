import type { Supplement } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { normalizeForSearch } from "@/i18n/normalize-for-search";

export const supplementName = (supplement: Supplement | null, language: string): string =>
  localizedName(supplement?.name, language) || "—";

/**
 * Whether a supplement's name, brand or category contains the search text, which has to be normalised by
 * `normalizeForSearch`.
 */
export const isSupplementFound = (supplement: Supplement, wanted: string, language: string): boolean =>
  [supplementName(supplement, language), supplement.brand, supplement.category].some((part) =>
    normalizeForSearch(part).includes(wanted),
  );
