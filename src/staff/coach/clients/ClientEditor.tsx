import { useState } from "react";
import { failureText } from "@/data/device/failure-text";
import {
  buildNewClientBody,
  type ClientForm,
  canSaveClientForm,
  changedAccount,
  emptyClientForm,
  storedAccount,
} from "@/domain/staff/client-form";
import { statusOf } from "@/domain/staff/coach-client";
import type { CoachClient } from "@/domain/staff/records";
import { useRecordForm } from "@/hooks/record-form";
import {
  useCreateCoachClient,
  useUpdateCoachClient,
  useUpdateCoachClientAssignment,
} from "@/hooks/staff/coach-clients";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { ClientFormDrawer } from "../../clients/ClientFormDrawer";
import { useStatusQuestion } from "../../clients/use-status-question";

interface ClientEditorProps {
  open: boolean;
  onClose: () => void;
  /** Null for a new client. */
  clientId: string | null;
  client: CoachClient | null;
}

const formOf = (client: CoachClient): ClientForm =>
  emptyClientForm({ ...storedAccount(client), assignmentStatus: statusOf(client) });

/** Adds a client or changes one. Needs a new `key` for each opening. */
export function ClientEditor({ open, onClose, clientId, client }: ClientEditorProps) {
  const { t } = useI18n();
  const { fields, change, isChanged, send } = useRecordForm(
    clientId === null ? null : formOf(client ?? { id: clientId }),
    emptyClientForm(),
  );
  const [failure, setFailure] = useState<string | null>(null);
  const create = useCreateCoachClient();
  const update = useUpdateCoachClient();
  const setStatus = useUpdateCoachClientAssignment();
  const { beforeStatus, dialog } = useStatusQuestion(client ?? {});

  const save = async (form: ClientForm) => {
    if (!canSaveClientForm(form)) return;
    setFailure(null);
    try {
      await send({
        make: () => create.mutateAsync(buildNewClientBody(form)),
        change: async ({ assignmentStatus: status, ...changes }) => {
          const id = clientId ?? "";
          const account = changedAccount(changes);
          if (Object.keys(account).length > 0) await update.mutateAsync({ id, ...account });
          if (status) await setStatus.mutateAsync({ clientId: id, status });
        },
      });
      onClose();
    } catch (error) {
      const text = failureText(error, t("coach.clientList.saveError"));
      setFailure(text);
      // Also as a toast, as the head of the form may be scrolled out of view.
      toast.error(text);
    }
  };

  return (
    <>
      <ClientFormDrawer
        form={open ? fields : null}
        onFormChange={change}
        onClose={onClose}
        onSave={(form) => beforeStatus(form.assignmentStatus, () => void save(form))}
        isChanged={isChanged}
        isSaving={create.isPending || update.isPending || setStatus.isPending}
        saveError={failure}
        showAssignmentStatus
      />
      {dialog}
    </>
  );
}
