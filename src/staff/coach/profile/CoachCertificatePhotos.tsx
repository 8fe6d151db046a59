import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { lookUp } from "@/domain/look-up";
import { useBusyIds } from "@/hooks/busy-ids";
import { useAddCoachCertificatePhoto, useRemoveCoachCertificatePhoto } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Icon } from "@/ui/Icon";
import { IconButton } from "@/ui/IconButton";
import { AppImage } from "@/ui/images/AppImage";
import { PhotoViewer } from "@/ui/images/PhotoViewer";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { usePickPhoto } from "../../settings/use-pick-photo";

interface CoachCertificatePhotosProps {
  /** The certificates in the form, saved or not. */
  selectedNames: readonly string[];
  /** Only these can have a photo. */
  savedNames: readonly string[];
  images: Readonly<Record<string, string>>;
}

/** The photos of a coach's certificates, a row for each. A change is stored at once. */
export function CoachCertificatePhotos({ selectedNames, savedNames, images }: CoachCertificatePhotosProps) {
  const { t } = useI18n();
  const [viewed, setViewed] = useState<string | null>(null);
  const pick = usePickPhoto();
  const add = useAddCoachCertificatePhoto();
  const remove = useRemoveCoachCertificatePhoto();
  const { isBusy, during } = useBusyIds();
  const removeNow = (name: string) =>
    void during(name, remove.mutateAsync(name)).catch((error) =>
      toast.error(failureText(error, t("common.error"))),
    );
  if (selectedNames.length === 0) return null;

  const endOf = (name: string) => {
    const image = lookUp(images, name);
    if (image) {
      return (
        <>
          <Pressable pressScale="button" accessibilityLabel={name} onPress={() => setViewed(image)}>
            <AppImage src={image} width={44} className="rounded-8" />
          </Pressable>
          <IconButton
            n="ph-trash"
            isIrreversible
            accessibilityLabel={t("coachProfile.removePhoto")}
            disabled={isBusy(name)}
            onPress={() => removeNow(name)}
          />
        </>
      );
    }
    if (!savedNames.includes(name)) {
      return (
        <Text tone="secondary" className="text-13">
          {t("coachProfile.certificatePhotoHint")}
        </Text>
      );
    }
    return (
      <Button
        variant="tonal"
        size="small"
        startIcon="ph-camera"
        disabled={isBusy(name)}
        onPress={() => pick((file) => during(name, add.mutateAsync({ name, file })))}
      >
        {t(isBusy(name) ? "loading" : "coachProfile.addPhoto")}
      </Button>
    );
  };

  return (
    <View className="gap-8">
      {selectedNames.map((name) => (
        <View key={name} className="min-h-44 flex-row items-center gap-10">
          <Icon n="ph-seal-check" s={20} className="text-brand-text" />
          <Text numberOfLines={2} className="min-w-0 flex-1 text-14">
            {name}
          </Text>
          {endOf(name)}
        </View>
      ))}
      <PhotoViewer url={viewed} onClose={() => setViewed(null)} />
    </View>
  );
}
