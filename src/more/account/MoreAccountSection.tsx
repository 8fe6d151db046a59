import { View } from "react-native";
import { offlineTextOr } from "@/data/device/failure-text";
import { resetToEntry } from "@/frame/navigation";
import { isSigningOut } from "@/frame/use-sign-out";
import { useDeleteMe } from "@/hooks/delete-account";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { toast } from "@/ui/notices/toast";
import { useTabSheet } from "../use-tab-sheet";

const WAIT_SECONDS = 30;

/** Signing out, and deleting the account. */
export function MoreAccountSection({ onLogout }: { onLogout?: () => void }) {
  const { t } = useI18n();
  const { sheet, show, close } = useTabSheet<"deletion">();
  const isLeaving = isSigningOut.useValue();
  const deletion = useDeleteMe({
    onSuccess: resetToEntry,
    onError: (error) => toast.error(offlineTextOr(error, t("app.more.deleteAccountDialog.error"))),
  });
  return (
    <View className="gap-10">
      {onLogout ? (
        <Button
          variant="outlined"
          color="inherit"
          startIcon="ph-sign-out"
          fullWidth
          loading={isLeaving}
          onPress={onLogout}
        >
          {t("app.more.signOut")}
        </Button>
      ) : null}
      <Button
        variant="outlined"
        color="error"
        startIcon="ph-trash"
        fullWidth
        onPress={() => show("deletion")}
      >
        {t("app.more.deleteAccount")}
      </Button>
      <ConfirmDialog
        open={sheet === "deletion"}
        destructive
        title={t("app.more.deleteAccountDialog.title")}
        body={t("app.more.deleteAccountDialog.body")}
        cancelLabel={t("app.more.deleteAccountDialog.cancel")}
        confirmLabel={t("app.more.deleteAccountDialog.confirm")}
        busyLabel={t("app.more.deleteAccountDialog.pending")}
        busy={deletion.isPending}
        confirmDelaySeconds={WAIT_SECONDS}
        onConfirm={() => deletion.mutate(undefined, { onSuccess: close })}
        onCancel={close}
      />
    </View>
  );
}
