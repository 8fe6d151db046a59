import { AdminLearnGuide } from "./AdminLearnGuide";
import { COACH_LEARN_TOPICS } from "./learn-topics";

export const CoachLearnPage = () => (
  <AdminLearnGuide
    messagePrefix="coach.settings.learn"
    topics={COACH_LEARN_TOPICS}
    screenshotBase="/learn/coach"
  />
);
