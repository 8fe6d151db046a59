import { useState } from "react";
import { useI18n } from "@/i18n/provider";
import { LoadFailed } from "@/ui/LoadFailed";

/** Says that messages couldn't be read, until another try has. */
export function TryAgain({ refetch }: { refetch: () => Promise<unknown> }) {
  const { t } = useI18n();
  const [isRetrying, setIsRetrying] = useState(false);
  const retry = async () => {
    setIsRetrying(true);
    await refetch();
    setIsRetrying(false);
  };
  return <LoadFailed text={t("app.messages.loadError")} retrying={isRetrying} onRetry={() => void retry()} />;
}
