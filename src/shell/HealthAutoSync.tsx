import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { startHealthAutoSync } from "@/health/auto-sync";
import { healthPlatformCopy } from "@/health/health-texts";
import { useI18n } from "@/i18n/provider";
import { ConfirmDialog } from "@/ui/ConfirmDialog";

type Answer = (isWanted: boolean | null) => void;

/** Keeps a client's health data current, and asks before the first request for them. */
export function HealthAutoSync({ userId }: { userId: string }) {
  const { t } = useI18n();
  const client = useQueryClient();
  const [answer, setAnswer] = useState<Answer | null>(null);
  const { nameKey, onboardingAllowKey } = healthPlatformCopy();

  useEffect(() => {
    let unanswered: Answer | null = null;
    const stop = startHealthAutoSync({
      userId,
      onSynced: () => void client.invalidateQueries({ queryKey: ["integrations", "health"] }),
      confirmFirstRequest: () =>
        new Promise((done) => {
          unanswered = done;
          setAnswer(() => done);
        }),
    });
    return () => {
      stop();
      unanswered?.(null);
      setAnswer(null);
    };
  }, [userId, client]);

  const give = (isWanted: boolean) => {
    answer?.(isWanted);
    setAnswer(null);
  };
  return (
    <ConfirmDialog
      open={answer !== null}
      title={t("mobile.health.connectTitle")}
      body={t("mobile.health.connectBody", { app: t(nameKey) })}
      cancelLabel={t("app.onboarding.permissions.notNow")}
      confirmLabel={t(onboardingAllowKey)}
      onConfirm={() => give(true)}
      onCancel={() => give(false)}
    />
  );
}
