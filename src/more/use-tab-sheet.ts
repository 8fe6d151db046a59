import { useState } from "react";
import { useClosesWithPage } from "@/frame/page/use-closes-with-page";

/** Which of its own sheets a tab shows. Like the shell's they go with the tab. */
export function useTabSheet<Key extends string>() {
  const [sheet, show] = useState<Key | null>(null);
  const close = () => show(null);
  useClosesWithPage({ open: sheet !== null, onClose: close });
  return { sheet, show, close };
}
