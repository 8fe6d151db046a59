import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

/**
 * Saves a form, in one request or several, then closes it. After a failure it shows a toast and stays open.
 *
 *     const { isSaving, save } = useSaving(sheet);
 *     <EditorSheet isSaving={isSaving} onSave={() => save(() => update.mutateAsync({ id, ...form.changes }))} …>
 */
export function useSaving({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  const [isSaving, setIsSaving] = useState(false);
  const save = async (job: () => Promise<unknown>) => {
    setIsSaving(true);
    try {
      await job();
      onClose();
    } catch (error) {
      toast.error(failureText(error, t("adminx.saveFailed")));
    }
    setIsSaving(false);
  };
  return { isSaving, save };
}
