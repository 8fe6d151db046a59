import { View } from "react-native";
import type { Measurement } from "@/domain/day/records";
import type { Reply } from "@/domain/replies";
import { asArray, unwrap } from "@/domain/replies";
import { useMeasurements } from "@/hooks/day/measurements";
import { isColdPending } from "@/hooks/readings";
import { useI18n } from "@/i18n/provider";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { NoMeasurementYet } from "./NoMeasurementYet";
import { PhotoForm } from "./PhotoForm";

interface ProgressPhotoDialogProps {
  onClose: () => void;
  /** Turns to the measurements form. */
  onLogMeasurement?: () => void;
}

function Content({ onClose, onLogMeasurement = onClose }: ProgressPhotoDialogProps) {
  const { t } = useI18n();
  const list = useMeasurements({ take: 30 });
  const measurements = asArray(unwrap<Reply<Measurement[]>>(list.data));

  if (measurements.length > 0) return <PhotoForm measurements={measurements} onClose={onClose} />;
  if (isColdPending(list) && !list.isError) return <CircularProgress size="large" className="py-40" />;
  if (list.isError)
    return (
      <LoadFailed
        text={t("app.dialog.photo.loadFailed")}
        onRetry={() => void list.refetch()}
        retrying={list.isFetching}
      />
    );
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
