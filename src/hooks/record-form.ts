import { useEffect, useEffectEvent, useRef, useState } from "react";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { filterFields } from "@/domain/filter-fields";
import { createValueStore } from "@/platform/value-store";

interface Ways<Fields> {
  make: (fields: Fields) => Promise<unknown>;
  change: (changes: Partial<Fields>) => Promise<unknown>;
}

export interface RecordForm<Fields> {
  /** What the form shows. Untouched fields are a copy of the record, maybe stale. */
  fields: Readonly<Fields>;
  change: (typed: Partial<Fields>) => void;
  /**
   * All fields that were typed in, even if they equal the record's: while they are saved they may do so for a moment.
   */
  touched: Partial<Fields>;
  /** What goes to the server: the touched fields that differ from the record. */
  changes: Partial<Fields>;
  /** Something was typed that isn't stored. */
  isChanged: boolean;
  /** Creates a record from all fields, or updates the stored one with the changes, if there are any. */
  send: (ways: Ways<Fields>) => Promise<void>;
  /** These have been saved: from now on they follow the record again, unless more was typed meanwhile. */
  saved: (changes: Partial<Fields>) => void;
}

/** Lists are compared by content, since each fetch or change creates new ones. */
const isSame = (typed: unknown, stored: unknown): boolean =>
  Object.is(typed, stored) ||
  (Array.isArray(typed) && Array.isArray(stored) && JSON.stringify(typed) === JSON.stringify(stored));

/**
 * A form for a record. Touched fields keep what was typed. All others follow the record, so that saving doesn't undo
 * changes made elsewhere. Until the record has been fetched, the form shows `empty`.
 *
 *     const form = useRecordForm(profile && { bio: profile.bio ?? "" }, { bio: "" });
 *     <TextField value={form.fields.bio} onChangeText={(bio) => form.change({ bio })} />
 *     save.mutate(form.changes, { onSuccess: () => form.saved(form.changes) });
 *
 * If the same form also creates records, `send` chooses between the two requests.
 */
export function useRecordForm<Fields extends object>(
  record: Fields | null | undefined,
  empty: Fields,
  /** What counts as touched from the start. */
  touchedAtFirst: Partial<Fields> = {},
): RecordForm<Fields> {
  const [touched, setTouched] = useState(touchedAtFirst);
  const differing = (stored: Fields) =>
    filterFields(touched, (key, typed) => !isSame(typed, stored[key as keyof Fields]));
  const changes = record ? differing(record) : touched;
  const fields = { ...(record ?? empty), ...touched };
  const typed = filterFields(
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
        filterFields(
          before,
          (key, typed) => !(key in changes && Object.is(typed, changes[key as keyof Fields])),
        ),
      ),
  };
}

/** The input of failed saves, by account and page, until the app is closed. */
const unsavedInputs = createValueStore<Readonly<Record<string, object | undefined>>>({});

/**
 * The same for a page that can be left while it saves. After a failure the input is back in the form, at the latest
 * when that is opened next:
 *
 *     const form = usePageForm("profile", stored, EMPTY);
 *     const save = useUpdateCoachProfile({ onError: form.failed });
 */
export function usePageForm<Fields extends object>(
  page: string,
  record: Fields | null | undefined,
  empty: Fields,
  /** For a sheet, whose form may stay mounted while it is closed: the input returns with the next opening. */
  isOpen = true,
): RecordForm<Fields> & { failed: () => void } {
  const [place] = useState(() => `${getLocalDataOwner()} ${page}`);
  const form = useRecordForm(record, empty);
  const keep = (typed?: Partial<Fields>) => unsavedInputs.set({ ...unsavedInputs.get(), [place]: typed });

  const carried = unsavedInputs.useValue()[place] as Partial<Fields> | undefined;
  const restoreInput = useEffectEvent((typed: Partial<Fields>) => {
    // The user has begun another new record, so this one waits for the next opening.
    if (!record && Object.keys(form.touched).length > 0) return;
    // What has been typed here since is newer.
    form.change(filterFields(typed, (field) => !(field in form.touched)));
    keep(undefined);
  });
  useEffect(() => {
    if (carried && isOpen) restoreInput(carried);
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
      // If the form is still open, it still has the input.
      if (!isInView.current) keep(form.touched);
    },
  };
}
