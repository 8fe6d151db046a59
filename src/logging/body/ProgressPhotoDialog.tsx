import { View } from "react-native";
import { useProgressScreenData } from "@/hooks/day/progress-data";
import { useCurrentUser } from "@/hooks/me";
import { useQueryStatus } from "@/hooks/query-status";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { NoMeasurementYet } from "./NoMeasurementYet";
import { PhotoForm } from "./PhotoForm";

interface ProgressPhotoDialogProps {
  onClose: () => void;
  /** Opens the measurements form instead. */
  onLogMeasurement?: () => void;
}

function Content({ onClose, onLogMeasurement = onClose }: ProgressPhotoDialogProps) {
  const { t } = useI18n();
  // The same check-ins as on Day and Body, because these are cached and available offline, too.
  const { measurements, progressQuery } = useProgressScreenData(useCurrentUser()?.id, { ownData: true });
  const { isFailed, isUnknown, retry } = useQueryStatus({ progressQuery });

  if (measurements.length > 0) return <PhotoForm measurements={measurements} onClose={onClose} />;
  if (isFailed) return <LoadFailed text={t("app.dialog.photo.loadFailed")} onRetry={retry} />;
  if (isUnknown) return <CircularProgress size="large" className="py-40" />;
  return <NoMeasurementYet onClose={onClose} onLogMeasurement={onLogMeasurement} />;
}

/** A photo of today's shape, beside the last one of the same angle. */
export function ProgressPhotoDialog(props: ProgressPhotoDialogProps) {
  const { t } = useI18n();
  return (
    <View className="gap-16">
      <Text variant="h6" accessibilityRole="header" className="text-20">
        {t("app.dialog.photo.title")}
      </Text>
      <Content {...props} />
    </View>
  );
}
