import type { ComponentType } from "react";
import type { OnboardingPageId } from "@/domain/onboarding/pages";
import { useI18n } from "@/i18n/provider";
import { PageHeading } from "./controls/PageHeading";
import { HealthPermissionPage } from "./permission-pages/HealthPermissionPage";
import { NotificationPermissionPage } from "./permission-pages/NotificationPermissionPage";
import {
  AgeQuestion,
  GenderQuestion,
  GoalQuestion,
  HeightQuestion,
  LevelQuestion,
  type QuestionProps,
  StorageQuestion,
  WeightQuestion,
} from "./questions";

export interface PermissionContext {
  signedIn: boolean;
  userId?: string;
  hasCoach: boolean;
  /** Leads to the next page. */
  onContinue: () => void;
}

interface OnboardingPageViewProps extends QuestionProps {
  pageId: OnboardingPageId;
  /** Or an empty text. */
  firstName: string;
  permissionContext: PermissionContext;
}

type QuestionId = Exclude<OnboardingPageId, "welcome" | "notifications" | "health" | "done">;

const QUESTIONS: Readonly<Record<QuestionId, ComponentType<QuestionProps>>> = {
  gender: GenderQuestion,
  age: AgeQuestion,
  height: HeightQuestion,
  weight: WeightQuestion,
  goal: GoalQuestion,
  level: LevelQuestion,
  storage: StorageQuestion,
};

/** The texts of the first and the last page. */
function Greeting({ page, name }: { page: "welcome" | "done"; name: string }) {
  const { t } = useI18n();
  return (
    <PageHeading
      eyebrow={name && t(`app.onboarding.page.${page}Eyebrow`, { name })}
      title={t(`app.onboarding.page.${page}Title`)}
      hint={t(`app.onboarding.page.${page}Hint`)}
    />
  );
}

/** The content of an onboarding page. The caller holds the answers. */
export function OnboardingPageView({
  pageId,
  answers,
  onChange,
  firstName,
  permissionContext: { signedIn, userId, hasCoach, onContinue },
}: OnboardingPageViewProps) {
  switch (pageId) {
    case "welcome":
    case "done":
      return <Greeting page={pageId} name={firstName} />;
    case "notifications":
      return (
        <NotificationPermissionPage
          topics={answers.notificationTopicsChoice ?? {}}
          onTopicsChange={(notificationTopicsChoice) => onChange({ notificationTopicsChoice })}
          onChoice={(notificationsChoice) => onChange({ notificationsChoice })}
          onContinue={onContinue}
          signedIn={signedIn}
          hasCoach={hasCoach}
        />
      );
    case "health":
      return (
        <HealthPermissionPage
          firstName={firstName}
          onChoice={(healthChoice) => onChange({ healthChoice })}
          onContinue={onContinue}
          signedIn={signedIn}
          userId={userId}
        />
      );
    default: {
      const Question = QUESTIONS[pageId];
      return <Question answers={answers} onChange={onChange} />;
    }
  }
}
