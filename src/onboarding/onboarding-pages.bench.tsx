import { useState } from "react";
import { View } from "react-native";
import { DEFAULT_ANSWERS, type OnboardingAnswers } from "@/domain/onboarding/answers";
import { ONBOARDING_PAGES, type OnboardingPageId } from "@/domain/onboarding/pages";
import { Case, useCalls } from "@/ui/workbench/Case";
import { OnboardingPageView } from "./OnboardingPageView";
import { PageScene } from "./PageScene";

function Page({ pageId, hasCoach = false }: { pageId: OnboardingPageId; hasCoach?: boolean }) {
  const calls = useCalls();
  const [answers, setAnswers] = useState<OnboardingAnswers>({ ...DEFAULT_ANSWERS });
  const change = (fields: Partial<OnboardingAnswers>) => {
    calls("onChange")(fields);
    setAnswers((before) => ({ ...before, ...fields }));
  };
  return (
    <View className="gap-20 bg-m-paper p-24">
      <PageScene pageId={pageId} answers={answers} />
      <OnboardingPageView
        pageId={pageId}
        answers={answers}
        onChange={change}
        firstName="Emma"
        permissionContext={{ signedIn: false, hasCoach, onContinue: calls("onContinue") }}
      />
    </View>
  );
}

/** Every onboarding page, without its frame. */
export default function OnboardingPagesBench() {
  return (
    <>
      {ONBOARDING_PAGES.map(({ id }) => (
        <Case key={id} name={id}>
          <Page pageId={id} />
        </Case>
      ))}
      <Case name="notifications with a coach">
        <Page pageId="notifications" hasCoach />
      </Case>
    </>
  );
}
