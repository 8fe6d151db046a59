import { useState } from "react";
import { View } from "react-native";
import { offlineTextOr } from "@/data/device/failure-text";
import { photoAngleLabelKey } from "@/domain/day/photo-angles";
import { useFullSizePhoto } from "@/hooks/day/device-pictures";
import type { ProgressPhotoItem } from "@/hooks/day/photo-items";
import { useDeletePendingProgressPhoto, useDeleteProgressPhoto } from "@/hooks/day/photos";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { Dialog } from "@/ui/Dialog";
import { ZoomPanImage } from "@/ui/images/ZoomPanImage";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { useLongDate } from "./use-long-date";

interface ViewerProps {
  clientId?: string;
  /** Coaches can delete only photos that haven't been uploaded from their own phone yet. */
  canDeleteUploaded: boolean;
  onClose: () => void;
}

function Viewer({
  open,
  photo,
  clientId,
  canDeleteUploaded,
  onClose,
}: ViewerProps & { open: boolean; photo: ProgressPhotoItem }) {
  const { t } = useI18n();
  const longDate = useLongDate();
  const picture = useFullSizePhoto(photo);
  const [isAsking, setIsAsking] = useState(false);
  const notices = {
    onSuccess: () => void toast.success(t("app.progress.photoDeleted")),
    onError: (error: Error) => void toast.error(offlineTextOr(error, t("app.progress.photoDeleteFailed"))),
  };
  const deleteHere = useDeletePendingProgressPhoto(notices);
  const deleteUploaded = useDeleteProgressPhoto(notices);
  const isBusy = deleteHere.isPending || deleteUploaded.isPending;
  const { id, url, pendingPhotoId, local } = photo;
  const angle = t(photoAngleLabelKey(photo.angle));

  const remove = () => {
    setIsAsking(false);
    if (pendingPhotoId) deleteHere.mutate({ pendingPhotoId }, { onSuccess: onClose });
    else deleteUploaded.mutate({ id, url, clientId }, { onSuccess: onClose });
  };

  return (
    <>
      <Dialog
        open={open}
        onClose={onClose}
        title={t("app.progress.photoPreviewTitle")}
        actions={
          <>
            <Button disabled={isBusy} onPress={onClose} className="px-16">
              {t("app.dialog.common.close")}
            </Button>
            {local || canDeleteUploaded ? (
              <Button
                variant="contained"
                color="error"
                startIcon="ph-trash"
                disabled={isBusy}
                onPress={() => setIsAsking(true)}
                className="px-16"
              >
                {t("app.progress.deletePhoto")}
              </Button>
            ) : null}
          </>
        }
      >
        <View className="gap-8">
          <Text tone="secondary" className="text-14">
            {[angle, longDate(photo), local && t("app.progress.onThisDevice")].filter(Boolean).join(" · ")}
          </Text>
          <View className="aspect-3/4 overflow-hidden rounded-16 bg-m-action">
            {picture ? <ZoomPanImage src={picture} accessibilityLabel={angle} className="flex-1" /> : null}
          </View>
          <Text variant="caption" tone="secondary" className="text-center">
            {t("app.progress.zoomHint")}
          </Text>
        </View>
      </Dialog>
      <ConfirmDialog
        open={isAsking && open}
        destructive
        title={t("app.progress.deletePhoto")}
        body={t("app.progress.deletePhotoConfirm")}
        cancelLabel={t("cancel")}
        confirmLabel={t("delete")}
        onCancel={() => setIsAsking(false)}
        onConfirm={remove}
      />
    </>
  );
}

/** One photo, large. */
export function ProgressPhotoViewer({ photo, ...rest }: ViewerProps & { photo: ProgressPhotoItem | null }) {
  const { shown, opening } = useRetainedValue(photo);
  return shown && <Viewer key={opening} open={photo !== null} photo={shown} {...rest} />;
}
