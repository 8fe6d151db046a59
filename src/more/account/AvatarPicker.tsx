import { useState } from "react";
import { View } from "react-native";
import { takePhoto } from "@/frame/take-photo";
import { useUploadAvatar } from "@/hooks/account";
import { useI18n } from "@/i18n/provider";
import { type PickedImage, pickImageFromLibrary } from "@/platform/pictures/photo-picker";
import { CircularProgress } from "@/ui/CircularProgress";
import { Icon } from "@/ui/Icon";
import { Menu } from "@/ui/menu/Menu";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { UserAvatar } from "@/ui/UserAvatar";

interface AvatarPickerProps {
  name?: string | null;
  imageUrl?: string | null;
  size?: number;
}

/** The user's picture. A tap offers to replace it; the new one is uploaded at once. */
export function AvatarPicker({ name, imageUrl, size = 88 }: AvatarPickerProps) {
  const { t } = useI18n();
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const tellFailure = () => void toast.error(t("app.dialog.profile.photoError"));
  const upload = useUploadAvatar({
    onSuccess: () => void toast.success(t("app.dialog.profile.photoSaved")),
    onError: tellFailure,
  });
  const uploadFrom = (pick: () => Promise<PickedImage | null>) => () =>
    void pick().then((picked) => picked && upload.mutate(picked), tellFailure);

  const label = t(imageUrl ? "app.dialog.profile.changePhoto" : "app.dialog.profile.addPhoto");
  return (
    <>
      <Pressable
        pressScale="button"
        disabled={upload.isPending}
        accessibilityLabel={label}
        aria-busy={upload.isPending}
        onPress={() => setIsMenuOpen(true)}
        className="items-center gap-8 self-center opacity-100"
      >
        <View>
          <UserAvatar name={name} imageUrl={imageUrl} size={size} />
          {upload.isPending ? (
            <View className="absolute inset-0 items-center justify-center rounded-full bg-scrim-heavy">
              <CircularProgress color="white" />
            </View>
          ) : (
            <View className="absolute end-0 bottom-0 size-28 items-center justify-center rounded-full border-2 border-m-bg bg-brand">
              <Icon n="ph-camera" s={14} className="text-on-brand" />
            </View>
          )}
        </View>
        <Text tone="secondary" className="text-13">
          {label}
        </Text>
      </Pressable>
      <Menu
        open={isMenuOpen}
        onClose={() => setIsMenuOpen(false)}
        title={label}
        items={[
          {
            value: "camera",
            label: t("app.dialog.photo.takePhoto"),
            icon: "ph-camera",
            onPress: uploadFrom(takePhoto),
          },
          {
            value: "library",
            label: t("app.dialog.photo.upload"),
            icon: "ph-image-square",
            onPress: uploadFrom(pickImageFromLibrary),
          },
        ]}
      />
    </>
  );
}
