import { NOTIFICATION_TOPICS, type NotificationTopicId } from "@/domain/notification-topics";
import type { TopicChoice } from "@/domain/onboarding/answers";
import type { TextKey } from "@/i18n/translate";
import type { IconName } from "@/ui/icon-names";
import type { MetricHue } from "@/ui/theme/palettes";

interface TopicRow {
  id: NotificationTopicId;
  labelKey: TextKey;
  descriptionKey: TextKey;
  icon: IconName;
  hue: MetricHue;
  coachOnly?: true;
}

const { workout, meals, water, coachMessages } = NOTIFICATION_TOPICS;

// biome-ignore format: a table
const ONBOARDING_TOPIC_ROWS: readonly TopicRow[] = [
  { ...workout, descriptionKey: "app.more.notif.workoutSub", icon: "ph-person-simple-run", hue: "mint" },
  { ...meals, descriptionKey: "app.more.notif.mealsSub", icon: "ph-fork-knife", hue: "peach" },
  { ...water, descriptionKey: "app.more.notif.waterSub", icon: "ph-drop", hue: "blue" },
  { ...coachMessages, descriptionKey: "app.more.notif.coachSub", icon: "ph-chat-circle-dots", hue: "green", coachOnly: true },
];

/** The topics offered during onboarding, and what is saved for the choice made so far. */
export function topicChoice(topics: TopicChoice, hasCoach: boolean) {
  const rows = ONBOARDING_TOPIC_ROWS.filter((row) => hasCoach || !row.coachOnly);
  return {
    rows,
    isSomethingChosen: rows.some(({ id, coachOnly }) => !coachOnly && topics[id] === true),
    /** A coach reaches a client only through messages, so those are always on. */
    effective: hasCoach ? { ...topics, [coachMessages.id]: true } : topics,
    all: Object.fromEntries(rows.map(({ id }) => [id, true])) as TopicChoice,
  };
}
