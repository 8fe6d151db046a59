import { activeMealPlanFrom, isPlanFilled } from "@/domain/nutrition/day-targets";
import { localizedName } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { isolated } from "@/i18n/isolated";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

interface FollowedPlanNoteProps {
  /** Nobody is chosen as long as it is empty. */
  clientId: string;
  /** The other one will be written in the client's sight, food by food. */
  beforeEmptyPlan?: boolean;
}

/** Names the plan that a client follows before they get another one: even a single day of that takes the whole week. */
export function FollowedPlanNote({ clientId, beforeEmptyPlan = false }: FollowedPlanNoteProps) {
  const { t, locale } = useI18n();
  // A company's pages have no templates to write.
  const canWriteTemplates = useCurrentUser()?.isCompanyOwner !== true;
  const plans = useActivePlans({ clientId }, { enabled: clientId !== "" });
  const followed = clientId ? activeMealPlanFrom(plans.data) : null;
  if (!followed) return null;
  const name = localizedName(followed.name, locale) || t("coach.clientDetail.unnamedPlan");
  const takesOver = beforeEmptyPlan && isPlanFilled(followed);
  return (
    <Text className="text-14">
      {[
        t("coach.nutrition.followsPlan", { plan: isolated(name) }),
        takesOver && t("coach.nutrition.takesOverWithFood"),
        takesOver && canWriteTemplates && t("coach.nutrition.finishAsTemplate"),
      ]
        .filter(Boolean)
        .join(" ")}
    </Text>
  );
}
