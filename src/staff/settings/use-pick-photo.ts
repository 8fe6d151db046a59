import { failureText } from "@/data/device/failure-text";
import { useI18n } from "@/i18n/provider";
import { type PickedImage, pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import { toast } from "@/ui/notices/toast";

/** Lets the user choose a photo for their own profile or company, and uploads it. Any failure shows a toast. */
export function usePickPhoto() {
  const { t } = useI18n();
  return (send: (picked: PickedImage) => Promise<unknown>) =>
    void pickImageFromLibrary()
      .then((picked) => picked && send(picked))
      .catch((error) => toast.error(failureText(error, t("coachProfile.photoUploadFailed"))));
}
