import { useState } from "react";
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

interface FormProps extends Pick<FeedbackSheetProps, "screenshot" | "onClose"> {
  onSending: (isSending: boolean) => void;
}

function Form({ screenshot = "", onClose, onSending }: FormProps) {
  const [picture, setPicture] = useState(screenshot);
  return (
    <FeedbackForm
      screenshot={picture}
      onScreenshotChange={setPicture}
      onDone={onClose}
      onSending={onSending}
    />
  );
}

/** The feedback form in a sheet. Its picture goes whenever the sheet closes, so it stays until a report is answered. */
export function FeedbackSheet({ open, onClose, title, screenshot }: FeedbackSheetProps) {
  const { opening } = useOpened(open);
  const [isSending, setIsSending] = useState(false);
  return (
    <Sheet open={open} onClose={onClose} tall locked={isSending}>
      <SheetHead title={title} onClose={onClose} disabled={isSending} />
      <Form key={opening} screenshot={screenshot} onClose={onClose} onSending={setIsSending} />
    </Sheet>
  );
}
