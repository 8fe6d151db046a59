import { activeMealPlanFrom, isPlanFilled } from "@/domain/nutrition/day-targets";
import { localizedName } from "@/domain/replies";
import { useCurrentUser } from "@/hooks/me";
import { useActivePlans } from "@/hooks/nutrition/plans";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";

interface FollowedPlanNoteProps {
  /** Empty while no client is selected. */
  clientId: string;
  /** The new plan starts empty, and the client will see it being filled. */
  beforeEmptyPlan?: boolean;
}

/**
 * Names the plan that a client follows before they get another one: as soon as the new one has food on a single day, it
 * replaces the whole week.
 */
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
        t("coach.nutrition.followsPlan", { plan: bidiIsolated(name) }),
        takesOver && t("coach.nutrition.takesOverWithFood"),
        takesOver && canWriteTemplates && t("coach.nutrition.finishAsTemplate"),
      ]
        .filter(Boolean)
        .join(" ")}
    </Text>
  );
}
