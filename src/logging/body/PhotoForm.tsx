import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { takePhotoFor } from "@/data/device/interrupted-photo";
import { fromIsoDate } from "@/domain/dates";
import {
  DEFAULT_PHOTO_ANGLE,
  PHOTO_ANGLES,
  type PhotoAngle,
  photoAngleLabelKey,
} from "@/domain/day/photo-angles";
import { dateFormatFor } from "@/domain/formatters";
import { type MeasurementDay, measurementDayKey } from "@/domain/health/measurement-days";
import { takePhoto } from "@/frame/take-photo";
import { useFullSizePhoto } from "@/hooks/day/device-pictures";
import { latestPhotoOf, photosOnDeviceOf, progressPhotoItems } from "@/hooks/day/photo-items";
import {
  arePhotosKeptOnDevice,
  savedPhotoTextKey,
  usePendingProgressPhotos,
  useUploadProgressPhoto,
} from "@/hooks/day/photos";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import { Button } from "@/ui/Button";
import { ButtonRow } from "@/ui/ButtonRow";
import { CircularProgress } from "@/ui/CircularProgress";
import { SelectField } from "@/ui/forms/SelectField";
import { useUnsaved } from "@/ui/leaving/leave-guard";
import { toast } from "@/ui/notices/toast";
import { PhotoPreview } from "./PhotoPreview";
import { useNewPhoto } from "./use-new-photo";

interface PhotoFormProps {
  /** One a day, newest first, at least one. */
  measurements: readonly MeasurementDay[];
  onClose: () => void;
}

/** More days would only be scrolled past. */
const OFFERED = 30;
const DAY = { weekday: "short", day: "numeric", month: "short", year: "numeric" } as const;

export function PhotoForm({ measurements, onClose }: PhotoFormProps) {
  const { t, locale } = useI18n();
  const dates = dateFormatFor(locale, DAY);
  const clientId = useCurrentUser()?.id;
  const [angle, setAngle] = useState<PhotoAngle>(DEFAULT_PHOTO_ANGLE);
  const [chosenId, setChosenId] = useState("");
  const { photo, isPreparing, pickWith } = useNewPhoto(clientId);
  const upload = useUploadProgressPhoto({
    onSuccess: (answer) => toast.success(t(savedPhotoTextKey(answer) ?? "app.dialog.photo.uploadSuccess")),
    onError: (error) => toast.error(failureText(error, t("app.dialog.photo.uploadFailed"))),
  });

  const onDevice = photosOnDeviceOf(usePendingProgressPhotos().data, clientId, "client");
  const past = useFullSizePhoto(latestPhotoOf(progressPhotoItems(onDevice, measurements), angle));
  const measurementId = chosenId || measurements[0]?.id || "";
  const isBusy = upload.isPending || isPreparing;
  // The photo may not be stored anywhere else, and after a refused upload it is only here.
  useUnsaved((photo !== "" || isPreparing) && !upload.isSuccess);
  const save = () => {
    // An uploaded photo gets the date of its measurement. One that stays on the device keeps its own, unless a
    // measurement was chosen.
    const dated = arePhotosKeptOnDevice() ? chosenId : measurementId;
    const entry = measurements.find(({ id }) => id === dated);
    const day = (entry && measurementDayKey(entry.date)) || undefined;
    upload.mutate({ measurementId, day, angle, imageBase64: photo, clientId }, { onSuccess: onClose });
  };

  return (
    <>
      <PhotoPreview past={past} photo={photo} isPreparing={isPreparing} />
      <SelectField
        label={t("app.dialog.photo.angle")}
        value={angle}
        options={PHOTO_ANGLES.map((value) => ({ value, label: t(photoAngleLabelKey(value)) }))}
        onChange={setAngle}
      />
      <SelectField
        label={t("app.dialog.photo.measurement")}
        value={measurementId}
        options={measurements.slice(0, OFFERED).map(({ id = "", date }) => {
          const day = measurementDayKey(date);
          return { value: id, label: day ? dates.format(fromIsoDate(day)) : id };
        })}
        onChange={setChosenId}
      />
      <ButtonRow>
        <Button
          variant="outlined"
          startIcon="ph-camera"
          className="px-12"
          disabled={isBusy}
          onPress={() => pickWith(() => takePhotoFor(clientId ?? "", takePhoto))}
        >
          {t("app.dialog.photo.takePhoto")}
        </Button>
        <Button
          variant="outlined"
          startIcon="ph-upload-simple"
          className="px-12"
          disabled={isBusy}
          onPress={() => pickWith(pickImageFromLibrary)}
        >
          {t("app.dialog.photo.upload")}
        </Button>
      </ButtonRow>
      <View className="flex-row flex-wrap justify-end gap-8">
        <Button color="inherit" disabled={upload.isPending} onPress={onClose}>
          {t("app.dialog.common.cancel")}
        </Button>
        <Button variant="contained" disabled={isBusy || !photo || !measurementId} onPress={save}>
          {t("app.dialog.common.save")}
        </Button>
      </View>
      {upload.isPending ? (
        <View className="absolute inset-0 items-center justify-center rounded-16 bg-m-paper/80">
          <CircularProgress size="large" />
        </View>
      ) : null}
    </>
  );
}
