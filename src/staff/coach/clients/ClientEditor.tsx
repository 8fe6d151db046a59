import { useState } from "react";
import type { CoachClient } from "@/domain/records";
import {
  buildNewClientBody,
  type ClientForm,
  canSaveClientForm,
  emptyClientForm,
} from "@/domain/staff/client-form";
import { statusOf } from "@/domain/staff/coach-client";
import { failureText } from "@/hooks/failure-text";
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
  /** None adds a client. */
  clientId: string | null;
  client: CoachClient | null;
}

const formOf = (client: CoachClient): ClientForm =>
  emptyClientForm({
    id: client.id ?? "",
    name: client.name ?? "",
    email: client.email ?? "",
    phone: client.phone ?? "",
    assignmentStatus: statusOf(client),
  });

/** Adds a client or changes one. It is made anew for each opening. */
export function ClientEditor({ open, onClose, clientId, client }: ClientEditorProps) {
  const { t } = useI18n();
  // What nobody has touched follows the list: all of it is sent back.
  const { fields, change } = useRecordForm(client && formOf(client), emptyClientForm({ id: clientId }));
  const [failure, setFailure] = useState<string | null>(null);
  const create = useCreateCoachClient();
  const update = useUpdateCoachClient();
  const setStatus = useUpdateCoachClientAssignment();
  const { beforeStatus, dialog } = useStatusQuestion(client ?? {});

  const save = async (form: ClientForm) => {
    if (!canSaveClientForm(form)) return;
    setFailure(null);
    const { id, name, email, phone, password, assignmentStatus } = form;
    try {
      if (id === null) await create.mutateAsync(buildNewClientBody(form));
      else {
        await update.mutateAsync({
          id,
          name: name.trim(),
          email: email.trim(),
          phone: phone || null,
          ...(password && { password }),
        });
        if (assignmentStatus) await setStatus.mutateAsync({ clientId: id, status: assignmentStatus });
      }
      onClose();
    } catch (error) {
      const text = failureText(error, t("coach.clientList.saveError"));
      setFailure(text);
      // Whoever has scrolled down to the button doesn't see the head of the form.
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
        isSaving={create.isPending || update.isPending || setStatus.isPending}
        saveError={failure}
        showAssignmentStatus
      />
      {dialog}
    </>
  );
}
