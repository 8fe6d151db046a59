import { View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import { useI18n } from "@/i18n/provider";
import { AppModal } from "@/ui/AppModal";
import { IconButton } from "@/ui/IconButton";
import { ZoomPanImage } from "@/ui/images/ZoomPanImage";

interface ExerciseFullScreenProps {
  open: boolean;
  source: string;
  /** A still picture, cached on the phone: the animation may never load. */
  still: string | null;
  name: string;
  onClose: () => void;
}

/** The exercise's picture on the whole screen, where two fingers enlarge it. */
export function ExerciseFullScreen({ open, source, still, name, onClose }: ExerciseFullScreenProps) {
  const { t } = useI18n();
  const insets = useSafeAreaInsets();
  return (
    <AppModal open={open} animation="fade" onBack={onClose}>
      <View
        className="flex-1 bg-white px-16"
        style={{ paddingTop: insets.top + 12, paddingBottom: insets.bottom + 12 }}
      >
        <IconButton
          n="ph-x"
          s={20}
          size={44}
          iconClassName="text-black"
          accessibilityLabel={t("common.close")}
          onPress={onClose}
          className="self-end bg-black/5 active:bg-black/10"
        />
        <ZoomPanImage src={source} stillSrc={still} accessibilityLabel={name} className="flex-1" />
      </View>
    </AppModal>
  );
}
