import { useState } from "react";
import { View } from "react-native";
import { compressImageToDataUrl } from "@/data/device/image-compression";
import { DEFAULT_PHOTO_ANGLE, PHOTO_ANGLES, type PhotoAngle } from "@/domain/day/photo-angles";
import { takePhoto } from "@/frame/take-photo";
import { savedPhotoTextKey, useUploadProgressPhoto } from "@/hooks/day/photos";
import { useI18n } from "@/i18n/provider";
import { type PickedImage, pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import type { DayKey } from "@/platform/today";
import { ButtonRow } from "@/ui/ButtonRow";
import { Chip } from "@/ui/forms/Chip";
import { AppImage } from "@/ui/images/AppImage";
import { toast } from "@/ui/notices/toast";
import { AdminButton } from "@/ui/staff/AdminButton";
import { Text } from "@/ui/Text";

interface PhotoStepProps {
  clientId: string;
  /** The measurement that the photos belong to. Offline it is the id of its entry in the outbox. */
  measurementId: string | null;
  /** The day of that measurement. */
  day: DayKey;
}

/** Adds photos to a measurement, as many as wanted. Each is saved at once. */
export function PhotoStep({ clientId, measurementId, day }: PhotoStepProps) {
  const { t } = useI18n();
  const [angle, setAngle] = useState<PhotoAngle>(DEFAULT_PHOTO_ANGLE);
  const [saved, setSaved] = useState<readonly PhotoAngle[]>([]);
  const [preview, setPreview] = useState("");
  const [isSaving, setIsSaving] = useState(false);
  const upload = useUploadProgressPhoto();

  const add = async (pick: () => Promise<PickedImage | null>) => {
    if (!measurementId || isSaving) return;
    try {
      const picked = await pick();
      if (!picked) return;
      setIsSaving(true);
      const imageBase64 = await compressImageToDataUrl(picked);
      setPreview(imageBase64);
      const answer = await upload.mutateAsync({ measurementId, day, angle, imageBase64, clientId });
      setSaved((before) => [...new Set([...before, angle])]);
      toast.success(t(savedPhotoTextKey(answer) ?? "progress.toast.photoSuccess"));
    } catch {
      toast.error(t("progress.toast.photoFailed"));
    } finally {
      setIsSaving(false);
    }
  };

  const isResting = isSaving || measurementId === null;
  return (
    <>
      <Text tone="secondary">{t("progress.logWizard.photosHint")}</Text>
      <View
        accessibilityRole="tablist"
        accessibilityLabel={t("progress.photos.angle.label")}
        pointerEvents={isSaving ? "none" : "auto"}
        className="flex-row flex-wrap gap-8"
      >
        {PHOTO_ANGLES.map((one) => (
          <Chip
            key={one}
            accessibilityRole="tab"
            label={t(`progress.photos.angle.${one}`)}
            isTinted={one === angle}
            icon={saved.includes(one) ? "ph-check-circle" : undefined}
            onPress={() => setAngle(one)}
          />
        ))}
      </View>
      <ButtonRow>
        <AdminButton
          variant="primary"
          startIcon="ph-camera"
          className="px-12"
          disabled={isResting}
          onPress={() => void add(takePhoto)}
        >
          {t(isSaving ? "common.saving" : "app.dialog.photo.takePhoto")}
        </AdminButton>
        <AdminButton
          startIcon="ph-upload-simple"
          className="px-12"
          disabled={isResting}
          onPress={() => void add(pickImageFromLibrary)}
        >
          {t("progress.photos.uploadButton")}
        </AdminButton>
      </ButtonRow>
      {preview ? (
        <View
          accessible
          accessibilityRole="image"
          accessibilityLabel={t(`progress.photos.angle.${angle}`)}
          className="h-220 overflow-hidden rounded-16 bg-m-action"
        >
          <AppImage src={preview} fill />
        </View>
      ) : null}
      {saved.length > 0 ? (
        <Text tone="inherit" className="font-semibold text-14 text-brand-text">
          {t("progress.logWizard.photosUploaded", { count: saved.length })}
        </Text>
      ) : null}
    </>
  );
}
