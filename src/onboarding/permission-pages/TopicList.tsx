import { View } from "react-native";
import type { TopicChoice } from "@/domain/onboarding/answers";
import { useI18n } from "@/i18n/provider";
import { Icon } from "@/ui/Icon";
import { ListGroup } from "@/ui/ListGroup";
import { ListGroupRow } from "@/ui/ListGroupRow";
import { Switch } from "@/ui/Switch";
import { Text } from "@/ui/Text";
import { useAppTheme } from "@/ui/theme/ThemeProvider";
import { topicChoice } from "./topic-rows";

interface TopicListProps {
  topics: TopicChoice;
  onChange: (topics: TopicChoice) => void;
  hasCoach: boolean;
  disabled: boolean;
}

export function TopicList({ topics, onChange, hasCoach, disabled }: TopicListProps) {
  const { t } = useI18n();
  const { metric } = useAppTheme();
  const { rows, effective } = topicChoice(topics, hasCoach);
  return (
    <ListGroup dividerInset={68} className="bg-m-bg">
      {rows.map(({ id, labelKey, descriptionKey, icon, hue, coachOnly }) => (
        <ListGroupRow key={id} className="min-h-64 gap-12 py-10">
          <View
            className="h-40 w-40 items-center justify-center rounded-full"
            style={{ backgroundColor: metric(hue).main }}
          >
            <Icon n={icon} s={20} color={metric(hue).ink} />
          </View>
          <View className="min-w-0 flex-1">
            <Text className="font-semibold text-16">{t(labelKey)}</Text>
            <Text tone="secondary" className="text-13">
              {t(coachOnly ? "app.onboarding.permissions.notifications.coachLocked" : descriptionKey)}
            </Text>
          </View>
          <Switch
            checked={effective[id] === true}
            disabled={disabled || coachOnly}
            accessibilityLabel={t(labelKey)}
            onChange={(on) => onChange({ ...topics, [id]: on })}
          />
        </ListGroupRow>
      ))}
    </ListGroup>
  );
}
