import { useOpened } from "@/ui/use-opened";
import { useOpening } from "@/ui/use-opening";

/** What lies over a list for one of its records: an editor, or the question before it is deleted. */
export interface RecordSheetProps<Row> {
  open: boolean;
  onClose: () => void;
  record: Row;
}

/** Without a record the editor makes a new one. */
export type EditorProps<Row> = RecordSheetProps<Row | null>;

interface Stored {
  id?: string;
}

/** Which record of a list is being edited, and which one may be deleted. */
export function useDirectory<Row extends Stored>(rows: readonly Row[]) {
  const { opened: editing, open: openEditor, close: closeEditor } = useOpening<{ record: Row | null }>();
  const { opened: deleting, open: askToDelete, close: closeQuestion } = useOpening<Row>();
  const { shown: edited, opening } = useOpened(editing);
  const { shown: deletable, opening: question } = useOpened(deleting);

  // What nobody touches in a form follows the list. A record that has left it stays as it was.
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
