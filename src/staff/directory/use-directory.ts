import { useDisclosure } from "@/ui/use-disclosure";
import { useRetainedValue } from "@/ui/use-retained-value";

/** Props of what opens over a list for one record: an editor, or the question before it is deleted. */
export interface RecordSheetProps<Row> {
  open: boolean;
  onClose: () => void;
  record: Row;
}

/** For null, the editor creates a record. */
export type EditorProps<Row> = RecordSheetProps<Row | null>;

interface Stored {
  id?: string;
}

/** Which record of a list is being edited, and which one may be deleted. */
export function useDirectory<Row extends Stored>(rows: readonly Row[]) {
  const { opened: editing, open: openEditor, close: closeEditor } = useDisclosure<{ record: Row | null }>();
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useDisclosure<Row>();
  const { shown: edited, opening } = useRetainedValue(editing);
  const { shown: deletable, opening: question } = useRetainedValue(deleting);

  // Untouched fields of the form follow the refetched list. A record that is no longer listed stays as it was.
  const opened = edited?.record ?? null;
  const record = opened && (rows.find(({ id }) => id === opened.id) ?? opened);
  return {
    add: () => openEditor({ record: null }),
    edit: (row: Row) => openEditor({ record: row }),
    askToDelete,
    editor: edited && {
      key: opening,
      props: { open: editing !== null, onClose: closeEditor, record },
    },
    question: deletable && {
      key: question,
      props: { open: deleting !== null, onClose: closeQuestion, record: deletable },
    },
  };
}
