import { body, post } from "./row";

/** The meal plan generator. */
export const diet = {
  generatePlan: post("/diet/generate-plan", body),
  previewPlan: post("/diet/generate-plan", (wishes: object) => ({ ...wishes, preview: true })),
};
