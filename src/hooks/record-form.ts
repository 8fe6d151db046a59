import { useState } from "react";
import { fieldsWhere } from "@/domain/fields-where";

interface RecordForm<Fields> {
  /** What the form shows. */
  fields: Fields;
  change: (typed: Partial<Fields>) => void;
  /** What goes to the server: the touched fields that differ from the record. */
  changes: Partial<Fields>;
  /** These have been saved: from now on they follow the record again, unless more was typed meanwhile. */
  saved: (changes: Partial<Fields>) => void;
}

/**
 * A form over a record. What somebody has touched stays as typed; every other field follows the record as it is read,
 * so that saving takes back nothing that was changed elsewhere. Until the record has been read the form shows `empty`.
 *
 *     const form = useRecordForm(profile && { bio: profile.bio ?? "" }, { bio: "" });
 *     <TextField value={form.fields.bio} onChangeText={(bio) => form.change({ bio })} />
 *     save.mutate(form.changes, { onSuccess: () => form.saved(form.changes) });
 */
export function useRecordForm<Fields extends object>(
  record: Fields | null | undefined,
  empty: Fields,
  /** What counts as touched from the start. */
  touchedAtFirst: Partial<Fields> = {},
): RecordForm<Fields> {
  const [touched, setTouched] = useState(touchedAtFirst);
  return {
    fields: { ...(record ?? empty), ...touched },
    change: (typed) => setTouched((before) => ({ ...before, ...typed })),
    changes: fieldsWhere(touched, (key, typed) => !record || !Object.is(typed, record[key as keyof Fields])),
    saved: (changes) =>
      setTouched((before) =>
        fieldsWhere(
          before,
          (key, typed) => !(key in changes && Object.is(typed, changes[key as keyof Fields])),
        ),
      ),
  };
}
