import type { Supplement } from "@/domain/nutrition/records";
import { localizedName } from "@/domain/replies";
import { asTyped } from "@/i18n/as-typed";

export const supplementName = (supplement: Supplement | null, language: string): string =>
  localizedName(supplement?.name, language) || "—";

/** Whether a supplement's name, maker or category holds what is searched for, which `asTyped` gives. */
export const isSupplementFound = (supplement: Supplement, wanted: string, language: string): boolean =>
  [supplementName(supplement, language), supplement.brand, supplement.category].some((part) =>
    asTyped(part).includes(wanted),
  );
