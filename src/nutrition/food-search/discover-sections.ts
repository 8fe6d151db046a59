import type { Food } from "@/domain/nutrition/records";
import { asArray, type Reply, unwrap } from "@/domain/replies";

interface DiscoverSection {
  sectionKey: string;
  foods: Food[];
}

/** The lists that the server offers before anything is typed. */
export const discoverSections = (answer: unknown): DiscoverSection[] =>
  asArray(unwrap(answer as Reply<{ sections?: Partial<DiscoverSection>[] }>)?.sections).flatMap(
    ({ sectionKey, foods }) => (sectionKey ? { sectionKey, foods: asArray(foods) } : []),
  );
