import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { AppModal } from "../AppModal";
import { IconButton } from "../IconButton";
import { Pressable } from "../Pressable";
import { AppImage } from "./AppImage";

export interface PhotoViewerProps {
  /** Shows this picture; without one there is no viewer. */
  url?: string | null;
  onClose: () => void;
}

/** One picture on the whole screen. A tap anywhere closes it. */
export function PhotoViewer({ url, onClose }: PhotoViewerProps) {
  const { t } = useI18n();
  const { top } = useSafeAreaInsets();
  return (
    <AppModal open={Boolean(url)} animation="fade" onBack={onClose}>
      <Pressable
        feedback="none"
        accessible={false}
        onPress={onClose}
        className="flex-1 items-center justify-center bg-black"
      >
        <AppImage src={url} contentFit="contain" width="100%" height="80%" />
      </Pressable>
      <IconButton
        n="ph-x"
        s={20}
        size={44}
        iconClassName="text-white"
        accessibilityLabel={t("common.close")}
        onPress={onClose}
        className="absolute end-16 bg-white/20"
        style={{ top: top + 12 }}
      />
    </AppModal>
  );
}
