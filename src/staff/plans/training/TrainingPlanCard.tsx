import { View } from "react-native";
import { useI18n } from "@/i18n/provider";
import { ALIGN_TO_START } from "@/platform/text/layout-direction";
import { Pressable } from "@/ui/Pressable";
import { CoachRoundActions } from "@/ui/staff/CoachRoundActions";
import { Text } from "@/ui/Text";

interface TrainingPlanCardProps {
  title: string;
  detail: string;
  onEdit: () => void;
  onDelete: () => void;
}

/** One plan of a client. */
export function TrainingPlanCard({ title, detail, onEdit, onDelete }: TrainingPlanCardProps) {
  const { t } = useI18n();
  return (
    <View className="flex-row items-center gap-12 rounded-12 border border-m-divider pe-12">
      <Pressable
        pressScale="none"
        accessibilityLabel={`${title}, ${detail}`}
        onPress={onEdit}
        className="min-w-0 flex-1 gap-2 py-12 ps-14"
      >
        <Text numberOfLines={1} className="font-semibold text-15" style={{ textAlign: ALIGN_TO_START }}>
          {title}
        </Text>
        <Text numberOfLines={1} tone="secondary" className="text-13">
          {detail}
        </Text>
      </Pressable>
      <CoachRoundActions
        about={title}
        actions={[
          { key: "edit", icon: "ph-pencil-simple", tone: "amber", label: t("edit"), onClick: onEdit },
          { key: "delete", icon: "ph-trash", tone: "red", label: t("delete"), onClick: onDelete },
        ]}
      />
    </View>
  );
}
