import { useState } from "react";
import { View } from "react-native";
import type { PermissionChoice, TopicChoice } from "@/domain/onboarding/answers";
import { useI18n } from "@/i18n/provider";
import { ButtonRow } from "@/ui/ButtonRow";
import { Text } from "@/ui/Text";
import { useIsLowWindow } from "@/ui/use-is-low-window";
import { requestOnboardingNotifications } from "../permissions";
import { ActionButton } from "./ActionButton";
import { NotificationMockup } from "./NotificationMockup";
import { PageIntro } from "./PageIntro";
import { TopicList } from "./TopicList";
import { topicChoice } from "./topic-rows";

interface NotificationPermissionPageProps {
  topics: TopicChoice;
  onTopicsChange: (topics: TopicChoice) => void;
  onChoice: (choice: PermissionChoice) => void;
  onContinue: () => void;
  signedIn: boolean;
  hasCoach: boolean;
}

/** Lets the person choose reminders before the phone asks whether the app may send any. */
export function NotificationPermissionPage({
  topics,
  onTopicsChange,
  onChoice,
  onContinue,
  signedIn,
  hasCoach,
}: NotificationPermissionPageProps) {
  const { t } = useI18n();
  const isLow = useIsLowWindow();
  const [isBusy, setIsBusy] = useState(false);
  const { isSomethingChosen, effective, all } = topicChoice(topics, hasCoach);

  const skip = () => {
    onChoice("skipped");
    onContinue();
  };
  // Continues at once. The outcome arrives when this page is gone.
  const allow = async () => {
    setIsBusy(true);
    if (!isSomethingChosen) onTopicsChange(all);
    onChoice("requested");
    onContinue();
    onChoice(await requestOnboardingNotifications({ signedIn, topics: isSomethingChosen ? effective : all }));
  };

  const allowKey = isSomethingChosen
    ? "app.onboarding.permissions.notifications.allowSelected"
    : "app.onboarding.permissions.notifications.allowAll";
  return (
    <>
      <PageIntro
        title={t("app.onboarding.permissions.notifications.title")}
        body={t(
          hasCoach
            ? "app.onboarding.permissions.notifications.coachedHint"
            : "app.onboarding.permissions.notifications.hint",
        )}
      />
      {isLow ? null : <NotificationMockup />}
      <View className="gap-8">
        <Text tone="secondary" className="font-semibold text-14">
          {t("app.onboarding.permissions.notifications.chooseTitle")}
        </Text>
        <TopicList topics={topics} onChange={onTopicsChange} hasCoach={hasCoach} disabled={isBusy} />
        <Text tone="secondary" className="text-13">
          {t("app.onboarding.permissions.notifications.privacyNote")}
        </Text>
      </View>
      <ButtonRow>
        {hasCoach ? null : (
          <ActionButton variant="outlined" disabled={isBusy} onPress={skip}>
            {t("app.onboarding.permissions.notNow")}
          </ActionButton>
        )}
        <ActionButton disabled={isBusy} onPress={allow}>
          {t(isBusy ? "app.auth.saving" : allowKey)}
        </ActionButton>
      </ButtonRow>
    </>
  );
}
