import type { UseQueryResult } from "@tanstack/react-query";
import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";

type List = Pick<UseQueryResult, "fetchStatus" | "isError" | "refetch">;

export interface EditedFields<Row, Fields = unknown> {
  list: List;
  /** As the list has it; none for a new one. */
  record: Row | null;
  fieldsOf: (row: Row | null) => Fields;
}

/**
 * The fields of a form over a list; null while the list is being read. A record goes back as a whole, so a form that
 * began with an older copy would bring back what stood there before.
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
    fields: form?.fields,
    change: (changed: Partial<Fields>) =>
      setForm((before) => before && { ...before, fields: { ...before.fields, ...changed } }),
    /** Something was typed that isn't stored. */
    isChanged: form !== null && JSON.stringify(form.fields) !== JSON.stringify(form.first),
  };
}

/** Stands where the fields will be. */
export function FieldsToCome({ list, loadError }: { list: List; loadError: string }) {
  const { t } = useI18n();
  return list.isError ? (
    <LoadFailed text={loadError} onRetry={() => list.refetch({ cancelRefetch: false })} />
  ) : (
    <Text tone="secondary">{t("loading")}</Text>
  );
}
