import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { startHealthAutoSync } from "@/health/auto-sync";
import { healthPlatformCopy } from "@/health/health-texts";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { useRetainedValue } from "@/ui/use-retained-value";

type Answer = (isWanted: boolean | null) => void;

interface Question {
  answer: Answer;
  isSharedByOther: boolean;
}

/** Keeps a client's health data in sync, and asks for consent before the first request for them. */
export function HealthAutoSync({ userId }: { userId: string }) {
  const { t } = useI18n();
  const client = useQueryClient();
  const [question, setQuestion] = useState<Question | null>(null);
  const { shown } = useRetainedValue(question);
  const { nameKey, onboardingAllowKey } = healthPlatformCopy();

  useEffect(() => {
    let unanswered: Answer | null = null;
    const stop = startHealthAutoSync({
      userId,
      onSynced: () => void client.invalidateQueries({ queryKey: ["integrations", "health"] }),
      confirmFirstRequest: (isSharedByOther) =>
        new Promise((answer) => {
          unanswered = answer;
          setQuestion({ answer, isSharedByOther });
        }),
    });
    return () => {
      stop();
      unanswered?.(null);
      setQuestion(null);
    };
  }, [userId, client]);

  const answerQuestion = (isWanted: boolean) => {
    question?.answer(isWanted);
    setQuestion(null);
  };
  const body = t("mobile.health.connectBody", { app: t(nameKey) });
  return (
    <ConfirmDialog
      open={question !== null}
      title={t("mobile.health.connectTitle")}
      body={shown?.isSharedByOther ? `${body}\n\n${t("mobile.health.connectShared")}` : body}
      cancelLabel={t("app.onboarding.permissions.notNow")}
      confirmLabel={t(onboardingAllowKey)}
      onConfirm={() => answerQuestion(true)}
      onCancel={() => answerQuestion(false)}
    />
  );
}
