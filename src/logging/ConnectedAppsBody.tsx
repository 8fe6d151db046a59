import { SignInMethodsSection } from "@/auth/SignInMethodsSection";
import { ConnectedAppsSection } from "@/health/ConnectedAppsSection";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { SheetScroll } from "@/ui/sheet/SheetScroll";
import { DialogActions } from "./DialogActions";
import { DialogTitle } from "./DialogTitle";

/** What the account is linked with: ways to sign in, and the phone's health platform. */
export function ConnectedAppsBody({ onClose }: { onClose: () => void }) {
  const { t } = useI18n();
  return (
    <>
      <DialogTitle>{t("app.more.connectedApps")}</DialogTitle>
      <SheetScroll className="max-h-460 grow-0" contentContainerClassName="gap-20">
        <SignInMethodsSection />
        <ConnectedAppsSection />
      </SheetScroll>
      <DialogActions>
        <Button variant="contained" size="large" fullWidth onPress={onClose}>
          {t("app.dialog.common.done")}
        </Button>
      </DialogActions>
    </>
  );
}
