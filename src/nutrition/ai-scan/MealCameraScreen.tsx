import { useRef, useState } from "react";
import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { type CameraHandle, CameraPreview, useCameraPermission } from "@/platform/pictures/camera";
import type { PickedImage } from "@/platform/pictures/photo-picker";
import { AppModal } from "@/ui/AppModal";
import { cn } from "@/ui/cn";
import { haptics } from "@/ui/haptics";
import { Icon } from "@/ui/Icon";
import type { IconName } from "@/ui/icon-names";
import { toast } from "@/ui/notices/toast";
import { Pressable } from "@/ui/Pressable";
import { Text } from "@/ui/Text";
import { AskForCamera } from "../scanner/AskForCamera";
import { CameraHead } from "../scanner/CameraHead";

export interface MealCameraScreenProps {
  open: boolean;
  onClose: () => void;
  onCapture: (photo: PickedImage) => void;
  onImport: () => void;
  onVoice: () => void;
}

/** Photographs a meal, or leads to the other ways of entering it. */
export function MealCameraScreen(props: MealCameraScreenProps) {
  return (
    <AppModal open={props.open} animation="slide" onBack={props.onClose}>
      <MealCamera {...props} />
    </AppModal>
  );
}

/** Remounted at each opening, since the camera has to report again that it is ready. */
function MealCamera({ open, onClose, onCapture, onImport, onVoice }: MealCameraScreenProps) {
  const { t } = useI18n();
  const { bottom } = useSafeAreaInsets();
  const { permission, ask } = useCameraPermission(open);
  const camera = useRef<CameraHandle>(null);
  const [isReady, setIsReady] = useState(false);
  const [isCapturing, setIsCapturing] = useState(false);
  const isAllowed = Boolean(permission?.granted);
  const canCapture = isAllowed && isReady;

  const capture = async () => {
    if (!camera.current || isCapturing) return;
    setIsCapturing(true);
    void haptics.light();
    const picture = await camera.current.takePicture(0.85).catch(() => null);
    setIsCapturing(false);
    if (picture?.uri) onCapture({ ...picture, fileName: "meal.jpg", type: "image/jpeg" });
    else toast.error(t("mobile.mealCamera.failed"));
  };

  return (
    <View className="flex-1 bg-black">
      {isAllowed ? <CameraPreview ref={camera} onReady={() => setIsReady(true)} /> : null}
      {permission && !isAllowed ? (
        <AskForCamera what="mealCamera" onAsk={permission.canAskAgain ? ask : undefined} />
      ) : null}
      <CameraHead title={t("mobile.mealCamera.title")} onClose={onClose} />
      <View
        className="absolute inset-x-0 bottom-0 flex-row items-center justify-between bg-black/50 px-24 pt-20"
        style={{ paddingBottom: bottom + 20 }}
      >
        <SideButton n="ph-image" label={t("mobile.mealCamera.photos")} onPress={onImport} />
        <Pressable
          pressScale="button"
          accessibilityLabel={t("mobile.mealCamera.shutter")}
          disabled={!canCapture || isCapturing}
          onPress={capture}
          className={cn(
            "h-80 w-80 items-center justify-center rounded-full border-4 border-white",
            canCapture && "opacity-100",
          )}
        >
          <View className="h-64 w-64 rounded-full bg-white" />
        </Pressable>
        <SideButton n="ph-microphone" label={t("mobile.mealCamera.voice")} onPress={onVoice} />
      </View>
    </View>
  );
}

interface SideButtonProps {
  n: IconName;
  label: string;
  onPress: () => void;
}

function SideButton({ n, label, onPress }: SideButtonProps) {
  return (
    <Pressable
      pressScale="button"
      accessibilityLabel={label}
      onPress={onPress}
      className="w-72 items-center gap-6"
    >
      <View className="h-48 w-48 items-center justify-center rounded-full bg-white/20">
        <Icon n={n} s={24} className="text-white" />
      </View>
      <Text tone="inherit" numberOfLines={1} className="text-13 text-white">
        {label}
      </Text>
    </Pressable>
  );
}
