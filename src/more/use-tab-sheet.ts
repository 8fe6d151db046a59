import { useClosesWithPage } from "@/frame/page/use-closes-with-page";
import { useDisclosure } from "@/ui/use-disclosure";

/** The open sheet of a tab. Like the shell's sheets, it closes when the tab is left. */
export function useTabSheet<Key extends string>() {
  const { opened: sheet, open: show, close } = useDisclosure<Key>();
  useClosesWithPage({ open: sheet !== null, onClose: close });
  return { sheet, show, close };
}
