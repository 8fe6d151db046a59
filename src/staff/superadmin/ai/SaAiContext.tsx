import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { AiSettings } from "./AiSettings";
import { AiUsage } from "./AiUsage";
import { FlaggedFoods } from "./FlaggedFoods";
import { PendingItems } from "./PendingItems";

const Heading = ({ children }: { children: string }) => (
  <Text accessibilityRole="header" className="font-bold text-18">
    {children}
  </Text>
);

/** How the AI recognises foods: its cost, its settings, and what it leaves for people to decide. */
export function SaAiContext() {
  const { t } = useI18n();
  return (
    <>
      <AiSettings>
        <AiUsage />
      </AiSettings>
      <Heading>{t("sa.aiContext.pendingQueue")}</Heading>
      <PendingItems />
      <Heading>{t("sa.aiContext.flaggedQueue")}</Heading>
      <FlaggedFoods />
    </>
  );
}
