import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { useRetainedValue } from "@/ui/use-retained-value";
import { FeedbackForm } from "./FeedbackForm";

interface FeedbackSheetProps {
  open: boolean;
  onClose: () => void;
  title: string;
  /** A screenshot from before the sheet covered the screen. */
  screenshot?: string;
}

/** The feedback form in a sheet, which can be closed while a report goes out. */
export function FeedbackSheet({ open, onClose, title, screenshot }: FeedbackSheetProps) {
  const { opening } = useRetainedValue(open);
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={title} onClose={onClose} />
      <FeedbackForm key={opening} taken={screenshot} onDone={onClose} isOpen={open} />
    </Sheet>
  );
}
