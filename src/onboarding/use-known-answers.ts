import { useState } from "react";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import { answersInProfile } from "@/domain/onboarding/known-answers";
import { unwrap } from "@/domain/replies";
import { useNewcomerProfile } from "@/hooks/account";

/**
 * What the account knows already, as the questions begin with it; null until it has answered. Whoever can't have the
 * answer begins without it.
 */
export function useKnownAnswers(isGuest: boolean): OnboardingAnswers | null {
  const [known, setKnown] = useState<OnboardingAnswers | null>(isGuest ? {} : null);
  const profile = useNewcomerProfile({ enabled: known === null });
  if (known) return known;
  // A copy from before may lack what staff have written down since.
  if (profile.isFetching && !profile.isFetchedAfterMount) return null;
  const answers = answersInProfile(unwrap(profile.data));
  setKnown(answers);
  return answers;
}
