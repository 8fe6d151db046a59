import { useState } from "react";
import { LazySheet, lazyPart } from "@/frame/lazy";
import { useI18n } from "@/i18n/provider";
import { grabScreenshotForReport } from "@/more/help/grab-screenshot";
import { IconButton } from "@/ui/IconButton";

const sheet = lazyPart(async () => (await import("@/more/help/FeedbackSheet")).FeedbackSheet);

/** Reports a problem, with a picture of the screen as it was at the tap. */
export function ReportButton({ className = "bg-m-paper" }: { className?: string }) {
  const { t } = useI18n();
  const [isCapturing, setIsCapturing] = useState(false);
  const [isOpen, setIsOpen] = useState(false);
  const [screenshot, setScreenshot] = useState("");

  const report = async () => {
    setIsCapturing(true);
    setScreenshot(await grabScreenshotForReport());
    setIsCapturing(false);
    setIsOpen(true);
  };
  const close = () => {
    setIsOpen(false);
    setScreenshot("");
  };
  return (
    <>
      <IconButton
        glyph="FeedbackOutlined"
        s={18}
        size={36}
        disabled={isCapturing}
        className={className}
        accessibilityLabel={t("feedback.title")}
        onPress={() => void report()}
      />
      <LazySheet
        part={sheet}
        isOpen={isOpen}
        props={{ open: isOpen, onClose: close, title: t("feedback.title"), screenshot }}
      />
    </>
  );
}
