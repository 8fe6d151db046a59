import { useEffect, useEffectEvent, useRef, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { fieldsWhere } from "@/domain/fields-where";
import { createValueStore } from "@/platform/value-store";

interface Ways<Fields> {
  make: (fields: Fields) => Promise<unknown>;
  change: (changes: Partial<Fields>) => Promise<unknown>;
}

export interface RecordForm<Fields> {
  /** What the form shows. Most of it is only a copy of the record, which somebody else may have changed since. */
  fields: Readonly<Fields>;
  change: (typed: Partial<Fields>) => void;
  /** Whatever somebody has typed, also where the record says the same: while it is saved it may do so for a moment. */
  touched: Partial<Fields>;
  /** What goes to the server: the touched fields that differ from the record. */
  changes: Partial<Fields>;
  /** Something was typed that isn't stored. */
  isChanged: boolean;
  /** Makes a new record of all fields. Of a stored one only the changes go out, and nothing if there are none. */
  send: (ways: Ways<Fields>) => Promise<void>;
  /** These have been saved: from now on they follow the record again, unless more was typed meanwhile. */
  saved: (changes: Partial<Fields>) => void;
}

/** Lists are made anew whenever they are read or changed. */
const isSame = (typed: unknown, stored: unknown): boolean =>
  Object.is(typed, stored) ||
  (Array.isArray(typed) && Array.isArray(stored) && JSON.stringify(typed) === JSON.stringify(stored));

/**
 * A form over a record. What somebody has touched stays as typed; every other field follows the record as it is read,
 * so that saving takes back nothing that was changed elsewhere. Until the record has been read the form shows `empty`.
 *
 *     const form = useRecordForm(profile && { bio: profile.bio ?? "" }, { bio: "" });
 *     <TextField value={form.fields.bio} onChangeText={(bio) => form.change({ bio })} />
 *     save.mutate(form.changes, { onSuccess: () => form.saved(form.changes) });
 *
 * Where the same form also makes new records, `send` takes the right one of two ways.
 */
export function useRecordForm<Fields extends object>(
  record: Fields | null | undefined,
  empty: Fields,
  /** What counts as touched from the start. */
  touchedAtFirst: Partial<Fields> = {},
): RecordForm<Fields> {
  const [touched, setTouched] = useState(touchedAtFirst);
  const differing = (stored: Fields) =>
    fieldsWhere(touched, (key, typed) => !isSame(typed, stored[key as keyof Fields]));
  const changes = record ? differing(record) : touched;
  const fields = { ...(record ?? empty), ...touched };
  const typed = fieldsWhere(
    differing(record ?? empty),
    (key, value) => !isSame(value, touchedAtFirst[key as keyof Fields]),
  );
  return {
    fields,
    change: (typed) => setTouched((before) => ({ ...before, ...typed })),
    touched,
    changes,
    isChanged: Object.keys(typed).length > 0,
    send: async ({ make, change }) => {
      if (!record) await make(fields);
      else if (Object.keys(changes).length > 0) await change(changes);
    },
    saved: (changes) =>
      setTouched((before) =>
        fieldsWhere(
          before,
          (key, typed) => !(key in changes && Object.is(typed, changes[key as keyof Fields])),
        ),
      ),
  };
}

/** What failed saves had carried, by account and page, until the app is closed. */
const carriedInVain = createValueStore<Readonly<Record<string, object | undefined>>>({});

/**
 * The same on a page that can be left while it saves. If that fails, what was typed is in the form again, at the latest
 * when it is opened next:
 *
 *     const form = usePageForm("profile", stored, EMPTY);
 *     const save = useUpdateCoachProfile({ onError: form.failed });
 */
export function usePageForm<Fields extends object>(
  page: string,
  record: Fields | null | undefined,
  empty: Fields,
  /** Of a sheet, whose form may stand on while it is closed: then the next opening takes it over. */
  isOpen = true,
): RecordForm<Fields> & { failed: () => void } {
  const [place] = useState(() => `${getLocalDataOwner()} ${page}`);
  const form = useRecordForm(record, empty);
  const keep = (typed?: Partial<Fields>) => carriedInVain.set({ ...carriedInVain.get(), [place]: typed });

  const carried = carriedInVain.useValue()[place] as Partial<Fields> | undefined;
  const takeBack = useEffectEvent((typed: Partial<Fields>) => {
    // A new record that somebody has begun since is another one: the next opening takes this one over.
    if (!record && Object.keys(form.touched).length > 0) return;
    // What has been typed here since is newer.
    form.change(fieldsWhere(typed, (field) => !(field in form.touched)));
    keep(undefined);
  });
  useEffect(() => {
    if (carried && isOpen) takeBack(carried);
  }, [carried, isOpen]);

  const isInView = useRef(false);
  useEffect(() => {
    isInView.current = isOpen;
    return () => {
      isInView.current = false;
    };
  }, [isOpen]);

  return {
    ...form,
    failed: () => {
      // Whoever has stayed has it all before them.
      if (!isInView.current) keep(form.touched);
    },
  };
}
