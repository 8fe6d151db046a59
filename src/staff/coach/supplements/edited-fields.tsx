import type { UseQueryResult } from "@tanstack/react-query";
import { useState } from "react";
import { LoadFailed } from "@/ui/LoadFailed";

type List = Pick<UseQueryResult, "fetchStatus" | "isError" | "refetch">;

export interface EditedFields<Row, Fields = unknown> {
  list: List;
  /** As the list has it; none for a new one. */
  record: Row | null;
  fieldsOf: (row: Row | null) => Fields;
}

/**
 * The fields of a form over a list. While the list is being read they only show: a record goes back as a whole, so a form
 * that began with an older copy would bring back what stood there before.
 */
export function useEditedFields<Row, Fields extends object>({
  list,
  record,
  fieldsOf,
}: EditedFields<Row, Fields>) {
  const [form, setForm] = useState<{ first: Fields; fields: Fields } | null>(null);
  const isCurrent = list.fetchStatus === "idle" && !list.isError;
  if (!form && (!record || isCurrent)) {
    const first = fieldsOf(record);
    setForm({ first, fields: first });
  }
  return {
    fields: form?.fields ?? fieldsOf(record),
    canEdit: form !== null,
    change: (changed: Partial<Fields>) =>
      setForm((before) => before && { ...before, fields: { ...before.fields, ...changed } }),
    /** Something was typed that isn't stored. */
    isChanged: form !== null && JSON.stringify(form.fields) !== JSON.stringify(form.first),
  };
}

interface FieldsUnreadProps {
  list: List;
  canEdit: boolean;
  loadError: string;
}

/** Stands above fields that can't be edited because the list couldn't be read. */
export const FieldsUnread = ({ list, canEdit, loadError }: FieldsUnreadProps) =>
  list.isError && !canEdit ? (
    <LoadFailed text={loadError} onRetry={() => list.refetch({ cancelRefetch: false })} />
  ) : null;
