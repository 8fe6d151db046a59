import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { useBusyIds } from "@/hooks/busy-ids";
import { useAddCoachGalleryPhoto, useRemoveCoachGalleryPhoto } from "@/hooks/staff/coach-profile";
import { useI18n } from "@/i18n/provider";
import { AvatarPicker } from "@/more/account/AvatarPicker";
import { CircularProgress } from "@/ui/CircularProgress";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { FormSheet } from "@/ui/sheet/FormSheet";
import { SettingsCard } from "@/ui/staff/SettingsCard";
import { Text } from "@/ui/Text";
import { useRetainedValue } from "@/ui/use-retained-value";
import { usePickPhoto } from "../../settings/use-pick-photo";

const MOST_PHOTOS = 6;
const COLUMNS = 3;
const GAP = 8;

interface RemovePhotoSheetProps {
  photo: string | null;
  onClose: () => void;
  onRemove: (photo: string) => void;
}

function RemovePhotoSheet({ photo, onClose, onRemove }: RemovePhotoSheetProps) {
  const { t } = useI18n();
  const { shown } = useRetainedValue(photo);
  return (
    <FormSheet
      open={photo}
      onClose={onClose}
      title={t("coachProfile.removePhotoConfirm")}
      primaryLabel={t("coachProfile.removePhoto")}
      onPrimary={() => {
        onClose();
        if (photo) onRemove(photo);
      }}
    >
      <AppImage src={shown} width="100%" height={240} className="rounded-16" />
    </FormSheet>
  );
}

function AddTile({ side }: { side: number }) {
  const { t } = useI18n();
  const add = useAddCoachGalleryPhoto();
  const pick = usePickPhoto();
  const label = t("coachProfile.addPhoto");
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      aria-busy={add.isPending}
      disabled={add.isPending}
      onPress={() => pick(add.mutateAsync)}
      className="items-center justify-center gap-4 rounded-12 border border-m-muted border-dashed p-4"
      style={{ width: side, height: side }}
    >
      {add.isPending ? (
        <CircularProgress />
      ) : (
        <>
          <Icon n="ph-plus" s={20} className="text-m-muted" />
          <Text tone="secondary" numberOfLines={2} className="text-center text-12">
            {label}
          </Text>
        </>
      )}
    </Pressable>
  );
}

interface CoachPhotosSectionProps {
  name: string;
  avatarUrl?: string | null;
  gallery: readonly string[];
}

/** The coach's picture and photos. Each change is stored at once. */
export function CoachPhotosSection({ name, avatarUrl, gallery }: CoachPhotosSectionProps) {
  const { t } = useI18n();
  const [side, setSide] = useState(0);
  const [asked, setAsked] = useState<string | null>(null);
  const { isBusy, during } = useBusyIds();
  const remove = useRemoveCoachGalleryPhoto();
  const removeNow = (photo: string) =>
    void during(photo, remove.mutateAsync(photo)).catch((error) =>
      toast.error(failureText(error, t("common.error"))),
    );
  return (
    <SettingsCard>
      <AvatarPicker name={name} imageUrl={avatarUrl} size={96} />
      <Text tone="secondary" className="text-13">
        {`${t("coachProfile.photos")} · ${gallery.length}/${MOST_PHOTOS}`}
      </Text>
      <View
        className="flex-row flex-wrap"
        style={{ gap: GAP }}
        onLayout={({ nativeEvent }) =>
          setSide(Math.floor((nativeEvent.layout.width - (COLUMNS - 1) * GAP) / COLUMNS))
        }
      >
        {side > 0
          ? gallery.map((photo) => (
              <Pressable
                key={photo}
                pressScale="button"
                accessibilityLabel={t("coachProfile.removePhoto")}
                disabled={isBusy(photo)}
                onPress={() => setAsked(photo)}
              >
                <AppImage src={photo} width={side} className="rounded-12" />
              </Pressable>
            ))
          : null}
        {side > 0 && gallery.length < MOST_PHOTOS ? <AddTile side={side} /> : null}
      </View>
      <RemovePhotoSheet photo={asked} onClose={() => setAsked(null)} onRemove={removeNow} />
    </SettingsCard>
  );
}
