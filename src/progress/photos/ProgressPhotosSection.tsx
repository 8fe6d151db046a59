import { useState } from "react";
import { View } from "react-native";
import { usePendingPhotoBlobUrls } from "@/hooks/day/device-pictures";
import { type ProgressPhotoItem, photosOnDeviceOf, progressPhotoItems } from "@/hooks/day/photo-items";
import { arePhotosKeptOnDevice, usePendingProgressPhotos } from "@/hooks/day/photos";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Card } from "@/ui/Card";
import { Icon } from "@/ui/Icon";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { useDisclosure } from "@/ui/use-disclosure";
import type { ProgressSectionProps } from "../section-props";
import { PhotoGrid } from "./PhotoGrid";
import { ProgressPhotoCompare } from "./ProgressPhotoCompare";
import { ProgressPhotoViewer } from "./ProgressPhotoViewer";

/** How many photos are shown at first. Then each tap shows twice as many. */
const AT_FIRST = 12;

const EMPTY_TILE = "min-h-180 items-center justify-center gap-12 rounded-16 p-24";

function AddFirstPhoto({ onPress }: { onPress: () => void }) {
  const { t } = useI18n();
  return (
    <Pressable
      accessibilityLabel={t("app.progress.addPhoto")}
      onPress={onPress}
      className={`${EMPTY_TILE} border-2 border-m-primary/30 border-dashed`}
    >
      <View className="h-64 w-64 items-center justify-center rounded-full bg-brand-tint">
        <Icon n="ph-camera" s={28} className="text-brand-text" />
        <View className="absolute end-0 bottom-0 h-22 w-22 items-center justify-center rounded-full bg-brand">
          <Icon n="ph-plus" s={12} className="text-on-brand" />
        </View>
      </View>
      <Text className="font-semibold text-15">{t("app.progress.addPhoto")}</Text>
    </Pressable>
  );
}

function NoPhotosYet() {
  const { t } = useI18n();
  return (
    <View className={`${EMPTY_TILE} bg-m-action`}>
      <Icon n="ph-camera" s={28} className="text-m-muted" />
      <Text tone="secondary" className="text-14">
        {t("coach.progress.noPhotos")}
      </Text>
    </View>
  );
}

type ProgressPhotosSectionProps = Pick<
  ProgressSectionProps,
  "measurements" | "clientId" | "variant" | "onAddPhoto" | "onLogMeasurement"
> & { active?: boolean };

/** A client's photos, those on this phone and those on the platform. */
export function ProgressPhotosSection({
  measurements,
  clientId,
  variant = "client",
  active = true,
  onAddPhoto,
  onLogMeasurement,
}: ProgressPhotosSectionProps) {
  const { t } = useI18n();
  const { opened, open, close } = useDisclosure<ProgressPhotoItem>();
  const isClient = variant === "client";
  const onDevice = photosOnDeviceOf(usePendingProgressPhotos({ enabled: active }).data, clientId, variant);
  const photos = progressPhotoItems(onDevice, measurements);
  const [most, setMost] = useState(AT_FIRST);
  const inGrid = photos.slice(0, most);
  const previews = usePendingPhotoBlobUrls(inGrid, { enabled: active });
  const hasMeasurement = measurements.length > 0;

  // A photo belongs to a check-in.
  const add = () => {
    if (hasMeasurement) return onAddPhoto?.();
    toast.error(t("app.progress.photoNeedsMeasurement"));
    onLogMeasurement?.();
  };

  return (
    <Card className="gap-16 p-16">
      <View className="gap-4">
        <Text accessibilityRole="header" className={isClient ? "font-bold text-20" : "font-bold text-16"}>
          {t(isClient ? "progress.photos.title" : "progress.sections.photos")}
        </Text>
        {isClient ? (
          <Text tone="secondary" className="text-14">
            {t(
              hasMeasurement || photos.length > 0
                ? "progress.photos.body"
                : "app.progress.photoNeedsMeasurementBody",
            )}
          </Text>
        ) : null}
      </View>
      {photos.length === 0 ? (
        isClient ? (
          <AddFirstPhoto onPress={add} />
        ) : (
          <NoPhotosYet />
        )
      ) : (
        <>
          {onDevice.length > 0 && arePhotosKeptOnDevice() ? (
            <Text variant="caption" tone="secondary">
              {t("app.progress.localPhotosHint")}
            </Text>
          ) : null}
          <ProgressPhotoCompare photos={photos} />
          <PhotoGrid photos={inGrid} previews={previews} onOpen={open} />
          {photos.length > most ? (
            <Button size="small" className="self-start px-0" onPress={() => setMost(most * 2)}>
              {t("progress.photos.showMore")}
            </Button>
          ) : null}
          {isClient ? (
            <Button
              variant="contained"
              fullWidth
              startIcon="ph-plus"
              onPress={hasMeasurement ? add : onLogMeasurement}
            >
              {t(hasMeasurement ? "app.progress.addPhoto" : "app.progress.logMeasurement")}
            </Button>
          ) : null}
        </>
      )}
      <ProgressPhotoViewer photo={opened} clientId={clientId} canDeleteUploaded={isClient} onClose={close} />
    </Card>
  );
}
