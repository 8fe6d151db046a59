import type { OnboardingStatus } from "@/domain/onboarding/answers";
import type { Reply } from "@/domain/replies";
import { fields, get, patch } from "./row";

/** The newcomer's questions. */
export const onboarding = {
  status: get("/onboarding").answers<Reply<OnboardingStatus>>(),
  saveStep: patch("/onboarding", fields<{ step: string; answers: object }>()).answers<
    Reply<OnboardingStatus>
  >(),
};
