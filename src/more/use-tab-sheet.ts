import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { useOpening } from "@/ui/use-opening";

/** Which of its own sheets a tab shows. Like the shell's they go with the tab. */
export function useTabSheet<Key extends string>() {
  const { opened: sheet, open: show, close } = useOpening<Key>();
  useClosesWithPage({ open: sheet !== null, onClose: close });
  return { sheet, show, close };
}
