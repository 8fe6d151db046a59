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

/** The AI's food recognition: its cost, its settings, and the items to review. */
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
