import { useState } from "react";
import type { Measurement } from "@/domain/day/records";
import { enteredNumber } from "@/domain/numbers";
import { type BodyValue, isInBounds } from "@/domain/nutrition/body-data";
import {
  type BodyEstimate,
  bodyChoices,
  bodyEstimate,
  hasOwnTarget,
  newestMeasured,
  positiveOrNull,
} from "@/domain/nutrition/body-estimate";
import { fieldText } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useNutritionProfile } from "@/hooks/nutrition/nutrition";
import { hasBeenFetched } from "@/hooks/query-status";

interface Form extends ReturnType<typeof bodyChoices> {
  weightKg: string;
  heightCm: string;
  ageYears: string;
  /** Empty while the estimate stands in the field. */
  bodyFatPercent: string;
}

type Choices = keyof ReturnType<typeof bodyChoices>;

const formFrom = (measurements: readonly Measurement[], profile: NutritionProfile | null): Form => ({
  weightKg: fieldText(newestMeasured(measurements, "weight") ?? positiveOrNull(profile?.weightKg)),
  heightCm: fieldText(positiveOrNull(profile?.heightCm)),
  ageYears: fieldText(positiveOrNull(profile?.ageYears)),
  bodyFatPercent: fieldText(newestMeasured(measurements, "bodyFat")),
  ...bodyChoices(profile),
});

const targetsIn = ({ targetCalories, targetProteinG, targetCarbsG, targetFatG }: BodyEstimate) =>
  targetCalories ? { targetCalories, targetProteinG, targetCarbsG, targetFatG } : null;

/**
 * A form for profile and check-ins. Its initial values are set once the profile has been fetched, or that has failed.
 */
export function useBodyCalculator(measurements: readonly Measurement[]) {
  const query = useNutritionProfile();
  const [begun, setBegun] = useState<{ form: Form; isProfileKnown: boolean } | null>(null);
  const [touched, setTouched] = useState<Partial<Form>>({});
  if (!begun && !query.isPending)
    setBegun({ form: formFrom(measurements, unwrap(query.data)), isProfileKnown: hasBeenFetched(query) });
  if (!begun) return null;

  const form = { ...begun.form, ...touched };
  const value = (field: BodyValue & keyof Form) => enteredNumber(form[field]) ?? 0;
  const isValid = (field: BodyValue & keyof Form) => isInBounds(field, value(field));
  const isMarked = (field: BodyValue & keyof Form) => form[field] !== "" && !isValid(field);

  const { gender, activityLevel, goal } = form;
  const [weightKg, heightCm, ageYears] = [value("weightKg"), value("heightCm"), value("ageYears")];
  const bodyFat = form.bodyFatPercent === "" ? null : value("bodyFatPercent");
  const isWhole =
    isValid("weightKg") && isValid("heightCm") && isValid("ageYears") && !isMarked("bodyFatPercent");
  const estimate = isWhole
    ? bodyEstimate({ weightKg, heightCm, ageYears, gender, activityLevel, goal, bodyFat })
    : null;

  // If the profile couldn't be fetched, presets must not overwrite it: only the client's own choices are saved.
  const choices = { gender, activityLevel, goal };
  const chosen = Object.entries(choices).filter(
    ([name]) => begun.isProfileKnown || touched[name as Choices] !== undefined,
  );
  // A custom target would otherwise stay in force instead of the one shown here.
  const targets = estimate && hasOwnTarget(unwrap(query.data)) && targetsIn(estimate);
  const change: NutritionProfile = {
    weightKg,
    heightCm,
    ageYears,
    ...(bodyFat !== null && { bodyFatPercent: bodyFat }),
    ...Object.fromEntries(chosen),
    ...targets,
  };
  return {
    form,
    isChanged: JSON.stringify(form) !== JSON.stringify(begun.form),
    estimate,
    change,
    isMarked,
    set: (typed: Partial<Form>) => setTouched((before) => ({ ...before, ...typed })),
  };
}
