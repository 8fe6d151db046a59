import { fields, get, patch } from "./row";

/** The newcomer's questions. */
export const onboarding = {
  status: get("/onboarding"),
  saveStep: patch("/onboarding", fields<{ step: string; answers: object }>()),
};
