import { useState } from "react";
import {
  type CalculatorForm,
  createFormFromProfile,
  emptyCreateForm,
  suggestNutritionTemplateName,
} from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useClientNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useI18n } from "@/i18n/provider";

export interface CalculatorFormSource {
  open: boolean;
  mode?: "create" | "edit";
  /** What a template was calculated from. */
  seedForm?: Partial<CalculatorForm> | null;
  /** The client whom the plan is for. */
  lockedClientId?: string | null;
  /** Names that aren't suggested, since they are taken. */
  existingTemplateNames?: readonly (string | null | undefined)[];
  /** The client makes the plan. */
  isSelf?: boolean;
}

/** A client who has never entered anything has no record of their own. */
const isFilledIn = (profile: (NutritionProfile & { id?: string }) | null): boolean =>
  Boolean(profile?.id) || (profile?.weightKg ?? null) !== null;

/**
 * The form of a new plan or of a template. Fields that weren't edited follow the client's profile and the suggested
 * name once these are loaded.
 */
export function useCalculatorForm({
  open,
  mode = "create",
  seedForm,
  lockedClientId,
  existingTemplateNames,
  isSelf = false,
}: CalculatorFormSource) {
  const { t } = useI18n();
  const coachName = useCurrentUser()?.name?.trim() || t("coachPages.coach");
  const [typed, setTyped] = useState<Partial<CalculatorForm>>({});
  const isNew = mode === "create";
  const profileQuery = useClientNutritionProfile(lockedClientId, {
    enabled: open && isNew && Boolean(lockedClientId),
  });

  const suggestedName = isSelf
    ? t("mobile.ownMealPlan.defaultName")
    : suggestNutritionTemplateName(coachName, existingTemplateNames);
  const seed: CalculatorForm = {
    ...emptyCreateForm(),
    ...seedForm,
    ...(lockedClientId && { clientId: lockedClientId }),
    ...(isNew && { name: suggestedName }),
  };
  const reply = profileQuery.data;
  const known = isNew && isFilledIn(unwrap(reply)) ? createFormFromProfile(reply, seed) : seed;
  return {
    form: { ...known, ...typed },
    change: (field: keyof CalculatorForm, value: string) =>
      setTyped((before) => ({ ...before, [field]: value })),
    isTyped: Object.keys(typed).length > 0,
    profileQuery,
  };
}
