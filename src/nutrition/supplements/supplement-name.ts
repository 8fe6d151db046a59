import type { Supplement } from "@/domain/records";
import { localizedName } from "@/domain/replies";

export const supplementName = (supplement: Supplement | null, language: string): string =>
  localizedName(supplement?.name, language) || "—";
