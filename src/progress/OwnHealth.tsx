import { View } from "react-native";
import { HealthOverview } from "@/health/HealthOverview";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";

/** The client's health data of the last days, and a row that opens their own workouts. */
export function OwnHealth({ onStartWorkout }: { onStartWorkout?: () => void }) {
  const { t } = useI18n();
  return (
    <View className="gap-22">
      <HealthOverview />
      {onStartWorkout ? (
        <ListGroup>
          <ListGroupRow className="min-h-56 justify-between" onPress={onStartWorkout}>
            <Text>{t("app.workout.templatesTitle")}</Text>
            <Icon n="ph-caret-right" s={16} mirrorInRtl className="text-chevron" />
          </ListGroupRow>
        </ListGroup>
      ) : null}
    </View>
  );
}
