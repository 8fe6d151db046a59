import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import type { NutritionForm } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { asArray } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { TEMPLATE_LIBRARY, usePlanTemplates } from "@/hooks/nutrition/plan-templates";
import { openTemplate, templateDrafts, templateForm } from "@/hooks/nutrition/template-drafts";
import { editTemplate, queueMerge, queueRefetch, queueSave } from "@/hooks/nutrition/template-queue";
import { onAppEvent } from "@/platform/events";

/** A template in its editor. */
export function useTemplate(id: string, made?: NutritionPlan | null) {
  const client = useQueryClient();
  const owner = useCurrentUser()?.id;
  // Not refetched: the library has just done that, and each save updates the list in the cache.
  const list = usePlanTemplates(TEMPLATE_LIBRARY, { refetchOnMount: false, refetchOnWindowFocus: false });
  const draft = templateDrafts.useValue().get(id);
  // The list has a limit. A new template beyond it is taken from the response that created it.
  const whole = asArray(made?.meals).length > 0 ? made : undefined;
  const stored = asArray(list.data).find((template) => template.id === id) ?? whole;
  const read = stored ? templateForm(stored) : null;

  const isWholeList =
    list.isSuccess && !list.isFetching && asArray(list.data).length < TEMPLATE_LIBRARY.limit;
  // Deleted on another device, and not edited here.
  const isGone = !stored && isWholeList && draft?.form === draft?.base;
  const form = isGone ? null : (draft?.form ?? read);
  const openDraft = () => (form && owner ? openTemplate(id, String(owner), form) : undefined);
  const open = useEffectEvent(openDraft);
  const canOpen = Boolean(form && owner);
  useEffect(() => (canOpen ? open() : undefined), [canOpen]);
  // The list is also refetched by itself, for instance after a failure.
  const merge = useEffectEvent(() => void queueMerge(client, id));
  useEffect(() => (stored ? merge() : undefined), [stored]);
  const refetch = useEffectEvent(() => void queueRefetch(client, id));
  // On each focus, not only when this window becomes visible: another one beside it may have changed the template.
  useEffect(() => onAppEvent("focus", refetch), []);
  useEffect(() => onAppEvent("online", refetch), []);

  return {
    /** The draft, or else the last fetched version. */
    form,
    canEdit: Boolean(draft),
    error: draft?.error ?? null,
    list,
    edit: (change: (form: NutritionForm) => NutritionForm) => editTemplate(client, id, change),
    /** The draft stays until the returned function is called, also when the editor closes. */
    keep: () => openDraft() ?? (() => undefined),
    retry: () => void queueSave(client, id),
  };
}
