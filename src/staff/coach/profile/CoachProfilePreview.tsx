import type { CoachProfile } from "@/domain/records";
import { useI18n } from "@/i18n/provider";
import { CoachProfileCard } from "@/messages/find-coach/CoachProfileCard";
import { Alert } from "@/ui/Alert";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";

interface CoachProfilePreviewProps {
  open: boolean;
  onClose: () => void;
  coach: CoachProfile;
  /** The profile is, or will be, in the directory. */
  isVisible: boolean;
}

/** The profile as clients see it. */
export function CoachProfilePreview({ open, onClose, coach, isVisible }: CoachProfilePreviewProps) {
  const { t } = useI18n();
  return (
    <Sheet open={open} onClose={onClose} full contentClassName="gap-12">
      <SheetHead title={t("coachProfile.preview")} onClose={onClose} />
      {isVisible ? null : (
        <Alert severity="error" icon="ph-eye-slash">
          {t("coachProfile.hiddenBanner")}
        </Alert>
      )}
      <CoachProfileCard coach={coach} />
    </Sheet>
  );
}
