import { activeMealPlanFrom } from "@/domain/nutrition/day-targets";
import { localizedName } from "@/domain/replies";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { isolated } from "@/i18n/isolated";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

interface FollowedPlanNoteProps {
  /** Nobody is chosen as long as it is empty. */
  clientId: string;
}

/** Names the plan that a client follows before they get another one: even a single day of that takes the whole week. */
export function FollowedPlanNote({ clientId }: FollowedPlanNoteProps) {
  const { t, locale } = useI18n();
  const plans = useActivePlans({ clientId }, { enabled: clientId !== "" });
  const followed = clientId ? activeMealPlanFrom(plans.data) : null;
  if (!followed) return null;
  const name = localizedName(followed.name, locale) || t("coach.clientDetail.unnamedPlan");
  return <Text className="text-14">{t("coach.nutrition.followsPlan", { plan: isolated(name) })}</Text>;
}
