import { View } from "react-native";
import { type Activity, activityNameKey } from "@/domain/day/activities";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Text } from "@/ui/Text";

interface ActivityRowProps {
  activity: Activity;
  label: string;
  onPick: (activity: Activity) => void;
}

function ActivityRow({ activity, label, onPick }: ActivityRowProps) {
  return (
    <ListGroupRow className="min-h-60 gap-12" accessibilityLabel={label} onPress={() => onPick(activity)}>
      <View className="h-40 w-40 items-center justify-center rounded-full bg-metric-mint-main">
        <Icon n={activity.icon} s={20} className="text-metric-mint-ink" />
      </View>
      <Text numberOfLines={1} className="min-w-0 flex-1 text-16">
        {label}
      </Text>
      <Icon n="ph-caret-right" s={16} mirrorInRtl className="text-ink-3" />
    </ListGroupRow>
  );
}

interface ActivitySectionProps {
  title: string;
  activities: readonly Activity[];
  onPick: (activity: Activity) => void;
}

/** Activities to choose from, under a title. */
export function ActivitySection({ title, activities, onPick }: ActivitySectionProps) {
  const { t } = useI18n();
  return (
    <View className="gap-8">
      <Text variant="h6" accessibilityRole="header">
        {title}
      </Text>
      <ListGroup dividerInset={68} className="border border-border">
        {activities.map((activity) => (
          <ActivityRow
            key={activity.id}
            activity={activity}
            label={t(activityNameKey(activity.id))}
            onPick={onPick}
          />
        ))}
      </ListGroup>
    </View>
  );
}
