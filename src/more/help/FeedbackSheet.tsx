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

function Form({ screenshot = "", onClose }: Pick<FeedbackSheetProps, "screenshot" | "onClose">) {
  const [picture, setPicture] = useState(screenshot);
  return <FeedbackForm screenshot={picture} onScreenshotChange={setPicture} onDone={onClose} />;
}

/** The feedback form in a sheet. Its picture goes whenever the sheet closes. */
export function FeedbackSheet({ open, onClose, title, screenshot }: FeedbackSheetProps) {
  const { opening } = useOpened(open);
  return (
    <Sheet open={open} onClose={onClose} tall>
      <SheetHead title={title} onClose={onClose} />
      <Form key={opening} screenshot={screenshot} onClose={onClose} />
    </Sheet>
  );
}
