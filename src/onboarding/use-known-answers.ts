import { useState } from "react";
import type { OnboardingAnswers } from "@/domain/onboarding/answers";
import { answersInProfile } from "@/domain/onboarding/known-answers";
import { unwrap } from "@/domain/replies";
import { useNewcomerProfile } from "@/hooks/account";

/**
 * The answers that the account knows already; null until the server has responded. After a failure the questions begin
 * without them.
 */
export function useKnownAnswers(isGuest: boolean): OnboardingAnswers | null {
  const [known, setKnown] = useState<OnboardingAnswers | null>(isGuest ? {} : null);
  const profile = useNewcomerProfile({ enabled: known === null });
  if (known) return known;
  // Cached data may lack what staff have entered since.
  if (profile.isFetching && !profile.isFetchedAfterMount) return null;
  const answers = answersInProfile(unwrap(profile.data));
  setKnown(answers);
  return answers;
}
