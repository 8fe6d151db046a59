import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useOpened } from "@/ui/use-opened";
import { FeedbackForm } from "./FeedbackForm";

interface FeedbackSheetProps {
  open: boolean;
  onClose: () => void;
  title: string;
  /** A picture of the screen, taken before the sheet covers it. */
  screenshot?: string;
}

/** The feedback form in a sheet, which can be closed while a report goes out. */
export function FeedbackSheet({ open, onClose, title, screenshot }: FeedbackSheetProps) {
  const { opening } = useOpened(open);
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={title} onClose={onClose} />
      <FeedbackForm key={opening} taken={screenshot} onDone={onClose} isOpen={open} />
    </Sheet>
  );
}
