import { useState } from "react";
import { failureText } from "@/hooks/failure-text";
import { useSteadyCallback } from "@/hooks/steady-callback";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

interface Form {
  open: boolean;
  onClose: () => void;
}

/**
 * Saves a form, in as many steps as it takes, and closes it then; a failure is told and leaves it as it is. Whoever
 * cancels meanwhile has another form before them, or none: the answer closes nothing then.
 *
 *     const { isSaving, save } = useSaving(sheet);
 *     <EditorSheet isSaving={isSaving} onSave={() => save(() => update.mutateAsync({ id, ...form.changes }))} …>
 */
export function useSaving({ open, onClose }: Form) {
  const { t } = useI18n();
  const [isSaving, setIsSaving] = useState(false);
  const succeed = useSteadyCallback(() => {
    setIsSaving(false);
    if (open) onClose();
  });
  const fail = useSteadyCallback((error: unknown) => {
    setIsSaving(false);
    toast.error(failureText(error, t("adminx.saveFailed")));
  });
  const save = (job: () => Promise<unknown>) => {
    setIsSaving(true);
    job().then(succeed, fail);
  };
  return { isSaving, save };
}
