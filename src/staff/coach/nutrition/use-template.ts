import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { TEMPLATE_LIBRARY, usePlanTemplates } from "@/hooks/nutrition/plans";
import {
  catchUpTemplate,
  editTemplate,
  openTemplate,
  retryTemplate,
  templateDrafts,
} from "@/hooks/nutrition/template-drafts";
import { useI18n } from "@/i18n/provider";
import { onAppEvent } from "@/platform/events";
import { templateForm } from "./template-edits";

/**
 * A template in its editor. It can be changed as soon as there is a draft: while an older copy of it is still being read
 * anew, a change would bring back what stood there before.
 */
export function useTemplate(id: string, made?: NutritionPlan | null) {
  const client = useQueryClient();
  const { t, locale } = useI18n();
  const owner = useCurrentUser()?.id;
  // The library has just read the list, and each save puts its answer there.
  const list = usePlanTemplates(TEMPLATE_LIBRARY, { refetchOnMount: false, refetchOnWindowFocus: false });
  const draft = templateDrafts.useValue().get(id);
  // The list ends somewhere; a new template that it doesn't reach is as it was made.
  const whole = asArray(made?.meals).length > 0 ? made : undefined;
  const stored = asArray(list.data).find((template) => template.id === id) ?? whole;
  const read = stored ? templateForm(stored, locale, t) : null;
  const isCurrent = list.fetchStatus === "idle" && !list.isError;

  const form = draft?.form ?? read;
  const openDraft = () => (form && owner ? openTemplate(id, String(owner), form) : undefined);
  const open = useEffectEvent(openDraft);
  const canOpen = Boolean(draft ?? (isCurrent && read && owner));
  useEffect(() => (canOpen ? open() : undefined), [canOpen]);
  const catchUp = useEffectEvent(
    () => void catchUpTemplate(client, id, (template) => templateForm(template, locale, t)),
  );
  // Also from another window beside this one, which was never hidden.
  useEffect(() => onAppEvent("focus", catchUp), []);
  // The list is read again by itself then. After that nothing would tell that the draft is older.
  useEffect(() => onAppEvent("online", catchUp), []);

  return {
    /** What shows: the draft, or what was read last. */
    form,
    canEdit: Boolean(draft),
    error: draft?.error ?? null,
    list,
    edit: (change: (form: NutritionForm) => NutritionForm) => editTemplate(client, id, change),
    /** The draft stays until the returned function is called, also when the editor closes. */
    keep: () => openDraft() ?? (() => undefined),
    retry: () => retryTemplate(client, id),
  };
}
