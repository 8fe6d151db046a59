import { z } from "zod";
import { bodyOf, found, type Platform, signedIn, wrapped } from "../app";
import { peopleOf } from "../people";
import type { Row } from "../store";
import { profileSchema, profilesOf } from "./nutrition";

const STEPS = ["basics", "goal", "training", "food", "coach", "storage"] as const;
const stepSchema = z.object({ step: z.enum(STEPS), answers: z.record(z.string(), z.unknown()) });

export function registerOnboarding({ api, store }: Platform): void {
  const people = peopleOf(store);
  const saved = store.table<Row & { answers: Record<string, unknown> }>("onboardingAnswers");

  const statusOf = (id: string) => {
    const { onboardingCompleted, onboardingStep } = found(people.get(id), "User");
    return { onboardingCompleted, onboardingStep, answers: saved.get(id)?.answers ?? {} };
  };

  api.get("/onboarding", (c) => c.json(wrapped(statusOf(signedIn(c)))));

  api.patch("/onboarding", async (c) => {
    const id = signedIn(c);
    const { step, answers } = await bodyOf(c, stepSchema);
    const person = found(people.get(id), "User");
    saved.put({ id, answers: { ...saved.get(id)?.answers, ...answers } });

    // Answers about body and food also go into the profile from which the targets are calculated.
    const known = profileSchema.safeParse(answers);
    if (known.success) profilesOf(store).put({ ...profilesOf(store).get(id), ...known.data, id });

    // A coached client's data stay on the server, so nothing comes after "coach".
    const last = person.coachId || person.requestedCoachId ? "coach" : "storage";
    const mode = answers.dataStorageMode === "local" ? "local" : "server";
    people.update(id, {
      onboardingStep: STEPS[STEPS.indexOf(step) + 1] ?? step,
      onboardingCompleted: person.onboardingCompleted || step === last,
      ...(step === "storage" && { dataStorageMode: mode }),
    });
    return c.json(wrapped(statusOf(id)));
  });
}
