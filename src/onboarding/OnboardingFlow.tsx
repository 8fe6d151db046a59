import { progressAt } from "@/domain/onboarding/progress";
import { useI18n } from "@/i18n/provider";
import { Alert } from "@/ui/Alert";
import { SplashView } from "@/ui/brand/SplashView";
import { AuthShell } from "@/ui/sign-in/AuthShell";
import { Text } from "@/ui/Text";
import { useBlockRestart } from "@/ui/use-block-restart";
import { OnboardingPageView } from "./OnboardingPageView";
import { OnboardingStepFooter } from "./OnboardingStepFooter";
import { OnboardingStepHeader } from "./OnboardingStepHeader";
import { PageScene, SCENE_FIRST_PAGES } from "./PageScene";
import { useKnownAnswers } from "./use-known-answers";
import { type KnownWizardProps, useWizard, type WizardProps } from "./use-wizard";

const firstWord = (name: string | null | undefined): string => name?.trim().split(/\s+/)[0] ?? "";

/** The onboarding questions, before registration (`guest`) or for a client who hasn't finished them yet. */
export function OnboardingFlow(props: WizardProps) {
  const known = useKnownAnswers(props.guest ?? false);
  return known ? <Questions {...props} known={known} /> : <SplashView />;
}

function Questions(props: KnownWizardProps) {
  const { me, guest = false } = props;
  const { t } = useI18n();
  const wizard = useWizard(props);
  useBlockRestart(true);

  const { page, pages, index, answers, isBusy, isLast } = wizard;
  if (wizard.isImporting || !page)
    return (
      <AuthShell animateKey="importing">
        <PageScene pageId="done" />
        <Text aria-live="polite" className="text-center font-bold text-18">
          {t("app.onboarding.page.importing")}
        </Text>
      </AuthShell>
    );

  const { current, total, percent } = progressAt(index, pages, guest);
  const isFinish = isLast && !guest;
  const nextLabel = t(isFinish ? "app.onboarding.finish" : "app.auth.continue");
  const scene = page.permission ? null : <PageScene pageId={page.id} answers={answers} />;
  const isSceneFirst = SCENE_FIRST_PAGES.has(page.id);

  return (
    <AuthShell
      align="top"
      animateKey={page.id}
      animateDirection={wizard.direction}
      header={
        <OnboardingStepHeader
          backLabel={t("app.auth.previous")}
          onBack={wizard.goBack}
          canGoBack={wizard.canGoBack}
          busy={isBusy}
          progressLabel={t("app.onboarding.progress", { current, total })}
          progressPercent={percent}
        />
      }
      footer={
        // A permission page has buttons of its own.
        page.permission ? null : (
          <OnboardingStepFooter
            label={isBusy ? t("app.auth.saving") : nextLabel}
            onPress={wizard.goNext}
            disabled={isBusy || !wizard.isAnswered}
            arrow={!isFinish}
            isIrreversible={page.id === "storage"}
          />
        )
      }
    >
      {wizard.error ? <Alert severity="error">{wizard.error}</Alert> : null}
      {isSceneFirst ? null : scene}
      <OnboardingPageView
        pageId={page.id}
        answers={answers}
        onChange={wizard.change}
        firstName={firstWord(me?.name)}
        permissionContext={{
          signedIn: !guest,
          userId: me?.id,
          hasCoach: wizard.hasCoach,
          onContinue: wizard.goNext,
        }}
      />
      {isSceneFirst ? scene : null}
    </AuthShell>
  );
}
