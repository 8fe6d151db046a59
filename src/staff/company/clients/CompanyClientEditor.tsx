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
import { coachIdOf, coachOf } from "@/domain/staff/company-client";
import type { CompanyClient, CompanyCoach } from "@/domain/staff/records";
import { useQueryStatus } from "@/hooks/query-status";
import { useRecordForm } from "@/hooks/record-form";
import {
  useCompanyCoaches,
  useCreateCompanyClient,
  useReassignCompanyClient,
  useUpdateCompanyClient,
} from "@/hooks/staff/company";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { toast } from "@/ui/notices/toast";
import { ClientFormDrawer } from "../../clients/ClientFormDrawer";

interface CompanyClientEditorProps {
  open: boolean;
  onClose: () => void;
  companyId: string | undefined;
  /** Null for a new client. */
  clientId: string | null;
  client: CompanyClient | null;
}

const formOf = (client: CompanyClient): ClientForm =>
  emptyClientForm({ ...storedAccount(client), coachId: coachIdOf(client) });

/** Adds the client's current coach to the options, if the list of coaches lacks them. */
const withCurrentCoach = (
  coaches: readonly CompanyCoach[],
  current: CompanyCoach | null,
): readonly CompanyCoach[] =>
  !current?.id || coaches.some(({ id }) => id === current.id) ? coaches : [current, ...coaches];

/** Adds a client to the company, changes one, or gives them another coach. Needs a new `key` for each opening. */
export function CompanyClientEditor({
  open,
  onClose,
  companyId,
  clientId,
  client,
}: CompanyClientEditorProps) {
  const { t } = useI18n();
  const { fields, change, isChanged, send } = useRecordForm(
    clientId === null ? null : formOf(client ?? { id: clientId }),
    emptyClientForm(),
  );
  /** The new coach, if an earlier try got only that far. */
  const [movedTo, setMovedTo] = useState<string | null>(null);
  const { list, rows } = useCompanyCoaches({ isWhole: true });
  const queryStatus = useQueryStatus({ list });
  const create = useCreateCompanyClient(companyId);
  const update = useUpdateCompanyClient();
  const reassign = useReassignCompanyClient();

  const originalCoachId = movedTo ?? (client ? coachIdOf(client) : "");
  const coaches = withCurrentCoach(rows, client && coachOf(client));

  // A toast, as the top of this long form may be scrolled out of view.
  const fail = (error: unknown) => toast.error(failureText(error, t("company.clientList.saveError")));

  const sendChanges = async (changes: Partial<ClientForm>) => {
    const { coachId, ...others } = changes;
    const id = clientId ?? "";
    if (coachId && originalCoachId && coachId !== originalCoachId) {
      await reassign.mutateAsync({ clientId: id, coachId });
      setMovedTo(coachId);
    }
    const body = changedAccount(originalCoachId ? others : changes);
    if (Object.keys(body).length > 0) await update.mutateAsync({ id, ...body });
  };
  const save = (form: ClientForm) => {
    if (!canSaveClientForm(form)) return;
    send({ make: () => create.mutateAsync(buildNewClientBody(form)), change: sendChanges }).then(
      onClose,
      fail,
    );
  };

  return (
    <ClientFormDrawer
      form={open ? { ...fields, originalCoachId } : null}
      onFormChange={change}
      onClose={onClose}
      onSave={save}
      isChanged={isChanged}
      isSaving={create.isPending || update.isPending || reassign.isPending}
      saveError={null}
      coaches={coaches}
      coachNote={
        queryStatus.isFailed ? (
          <LoadFailed
            text={t("findCoach.loadFailed")}
            onRetry={() => void queryStatus.retry()}
            retrying={queryStatus.isRetrying}
            className="py-8"
          />
        ) : null
      }
    />
  );
}
