import { useEffect, useEffectEvent, useState } from "react";
import { compressImageToDataUrl } from "@/data/device/image-compression";
import { interruptedPhotoOf } from "@/data/device/interrupted-photo";
import { useI18n } from "@/i18n/provider";
import type { PickedImage } from "@/platform/pictures/photo-picker";
import { toast } from "@/ui/notices/toast";

/** A new photo for the dialog: taken or chosen, then compressed. */
export function useNewPhoto(userId: string | undefined) {
  const { t } = useI18n();
  const [photo, setPhoto] = useState("");
  const [isPreparing, setIsPreparing] = useState(false);

  const acceptPickedImage = async (picked: Pick<PickedImage, "uri"> | null) => {
    if (!picked) return;
    setIsPreparing(true);
    const small = await compressImageToDataUrl(picked);
    if (!small) throw new Error("The picture is empty");
    setPhoto(small);
  };

  const accept = useEffectEvent(acceptPickedImage);
  useEffect(() => {
    if (!userId) return;
    interruptedPhotoOf(userId)
      .then((picked) => accept(picked))
      // The phone may have deleted the file meanwhile.
      .catch(() => undefined)
      .finally(() => setIsPreparing(false));
  }, [userId]);

  return {
    photo,
    isPreparing,
    /** Uses the picture from a picker. If that fails, the previous photo stays. */
    pickWith: (pick: () => Promise<PickedImage | null>) =>
      void pick()
        .then(acceptPickedImage)
        .catch(() => toast.error(t("app.dialog.photo.uploadFailed")))
        .finally(() => setIsPreparing(false)),
  };
}
