import type { ReactNode } from "react";
import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { cn } from "@/ui/cn";
import { Icon } from "@/ui/Icon";
import { AppImage } from "@/ui/images/AppImage";
import { PHONE_SIZED } from "@/ui/images/picture-size";
import { Text } from "@/ui/Text";

const PhotoTag = ({ label }: { label: string }) => (
  <View className="absolute start-8 bottom-8 rounded-full bg-scrim-heavy px-10 py-4">
    <Text tone="inherit" className="font-semibold text-12 text-white">
      {label}
    </Text>
  </View>
);

const Placeholder = ({ iconSize, text }: { iconSize: number; text: string }) => (
  <>
    <Icon n="ph-camera" s={iconSize} className="text-ink-secondary" />
    <Text tone="secondary" className="text-center text-12">
      {text}
    </Text>
  </>
);

const Pane = ({ children }: { children: ReactNode }) => (
  <View className="flex-1 items-center justify-center gap-8">{children}</View>
);

interface PhotoPreviewProps {
  /** The last photo of the same angle; null when there is none, undefined while it is read from the phone. */
  past: string | null | undefined;
  /** Empty until one has been taken or chosen. */
  photo: string;
  isPreparing: boolean;
}

/** The new photo, beside the last one of its angle. */
export function PhotoPreview({ past, photo, isPreparing }: PhotoPreviewProps) {
  const { t } = useI18n();
  return (
    <View
      className={cn(
        PHONE_SIZED,
        "flex-row overflow-hidden rounded-16 border border-m-divider border-dashed bg-m-action",
      )}
      style={{ aspectRatio: 4 / 3 }}
    >
      {past !== null ? (
        <View className="flex-1 border-m-divider border-e border-dashed">
          {past ? <AppImage src={past} fill /> : null}
          <PhotoTag label={t("app.dialog.photo.pastPreview")} />
        </View>
      ) : null}
      <Pane>
        {photo ? (
          <AppImage src={photo} fill />
        ) : isPreparing ? null : (
          <Placeholder
            iconSize={past === null ? 40 : 28}
            text={t(past === null ? "app.dialog.photo.pastPreviewEmpty" : "app.dialog.photo.cameraPreview")}
          />
        )}
        {past !== null && photo ? <PhotoTag label={t("app.dialog.photo.newPreview")} /> : null}
        {isPreparing ? (
          <View className="absolute inset-0 items-center justify-center bg-m-paper/60">
            <CircularProgress size="large" />
          </View>
        ) : null}
      </Pane>
    </View>
  );
}
