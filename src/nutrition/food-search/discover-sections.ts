import type { Food, OfferedFoods } from "@/domain/nutrition/records";
import type { Reply } from "@/domain/replies";
import { asArray, unwrap } from "@/domain/replies";

interface DiscoverSection {
  sectionKey: string;
  foods: Food[];
}

/** The lists that the server offers before anything is typed. */
export const discoverSections = (answer: Reply<{ sections?: OfferedFoods[] | null }>): DiscoverSection[] =>
  asArray(unwrap(answer)?.sections).flatMap(({ sectionKey, foods }) =>
    sectionKey ? { sectionKey, foods: asArray(foods) } : [],
  );
