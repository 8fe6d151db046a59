import { useState } from "react";
import { View } from "react-native";
import { failureText } from "@/data/device/failure-text";
import { roundTo } from "@/domain/numbers";
import { formatNutritionNumber } from "@/domain/nutrition/macros";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { unwrap } from "@/domain/replies";
import { useNutritionProfile, useUpsertNutritionProfile } from "@/hooks/nutrition/nutrition";
import { useQueryStatus } from "@/hooks/query-status";
import { bidiIsolated } from "@/i18n/bidi";
import { useI18n } from "@/i18n/provider";
import { Button } from "@/ui/Button";
import { Chip } from "@/ui/forms/Chip";
import { Skeleton } from "@/ui/forms/Skeleton";
import { LoadFailed } from "@/ui/LoadFailed";
import { lockedWhile } from "@/ui/locked-while";
import { toast } from "@/ui/notices/toast";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHead } from "@/ui/sheet/SheetHead";
import { Text } from "@/ui/Text";
import { AmountInput } from "../food-detail/AmountInput";
import { StepButton } from "../food-detail/StepButton";
import { MacroTotal } from "../logged/MacroTotal";
import { calorieTarget } from "./calorie-target";

const STEP = 50;
/** Offsets from the daily energy need, whatever the goal suggests. */
const PRESETS = [-500, -250, 0, 250, 500];

function TargetForm({ profile, onSaved }: { profile: NutritionProfile; onSaved: () => void }) {
  const { t, locale } = useI18n();
  const { mutateAsync: upsert, isPending } = useUpsertNutritionProfile();
  const [typed, setTyped] = useState<string | null>(null);
  const { calculation, text, target, isValid, macros, save } = calorieTarget(profile, typed);
  const figure = (value: number) => formatNutritionNumber(value, locale);
  const caption = t("app.soloPlan.editTargetsCalories");

  const step = (by: number) => () => {
    const base = target > 0 ? target : (calculation?.suggestion ?? 0);
    setTyped(String(Math.max(0, base + by)));
  };
  const presetLabel = (offset: number, tdee: number) => {
    if (offset === 0) return figure(tdee);
    return `${offset > 0 ? "+" : "−"}${figure(Math.abs(offset))}`;
  };
  const submit = async () => {
    try {
      await upsert(save);
      toast.success(t("plans.saved"));
      onSaved();
    } catch (error) {
      toast.error(failureText(error, t("app.soloPlan.step1Error")));
    }
  };
  const chosen = isValid ? bidiIsolated(`${figure(target)} ${t("app.nutritionScreen.unitKcal")}`) : null;
  const saveLabel = [t("app.soloPlan.editTargetsSave"), chosen].filter(Boolean).join(" · ");

  return (
    <View {...lockedWhile(isPending)} className="gap-16">
      <Text tone="secondary" className="text-center text-13">
        {caption}
      </Text>
      <View className="flex-row items-center justify-center gap-16">
        <StepButton n="ph-minus" label={`${caption} −`} disabled={!calculation} onPress={step(-STEP)} />
        <AmountInput
          label={caption}
          value={text}
          onChange={setTyped}
          hasError={text !== "" && !isValid}
          editable={calculation !== null}
        />
        <StepButton n="ph-plus" label={`${caption} +`} disabled={!calculation} onPress={step(STEP)} />
      </View>
      <Text tone="secondary" className="text-center">
        {calculation
          ? t("progress.bmi.tdeeLine", { tdee: figure(calculation.tdee) })
          : t("progress.bmi.incomplete")}
      </Text>
      {calculation ? (
        <View className="flex-row flex-wrap justify-center gap-8">
          {PRESETS.map((offset) => {
            const value = roundTo(calculation.tdee + offset);
            return (
              <Chip
                key={offset}
                label={presetLabel(offset, calculation.tdee)}
                isTinted={value === target}
                onPress={() => setTyped(String(value))}
              />
            );
          })}
        </View>
      ) : null}
      {calculation && macros ? (
        <View className="flex-row gap-8">
          <MacroTotal macro="protein" grams={macros.targetProteinG} />
          <MacroTotal macro="carbs" grams={macros.targetCarbsG} />
          <MacroTotal macro="fat" grams={macros.targetFatG} />
        </View>
      ) : null}
      <Button
        variant="contained"
        size="large"
        fullWidth
        className="rounded-full"
        disabled={!calculation || !isValid || isPending}
        onPress={submit}
      >
        {isPending ? t("loading") : saveLabel}
      </Button>
    </View>
  );
}

/** The daily target of a client without a coach. Stays mounted while it is closed. */
export function EditTargetsSheet({ open, onClose }: { open: boolean; onClose: () => void }) {
  const { t } = useI18n();
  const profileQuery = useNutritionProfile();
  const { isFailed, isRetrying, retry } = useQueryStatus({ profile: profileQuery });
  const profile = unwrap(profileQuery.data);
  // Each opening starts with the current profile.
  const [openings, setOpenings] = useState({ count: 0, open: false });
  if (openings.open !== open) setOpenings({ count: openings.count + (open ? 1 : 0), open });
  const content = () => {
    if (isFailed)
      return <LoadFailed text={t("app.soloPlan.loadError")} onRetry={retry} retrying={isRetrying} />;
    if (!profile) return <Skeleton height={300} />;
    return <TargetForm key={openings.count} profile={profile} onSaved={onClose} />;
  };
  return (
    <Sheet open={open} onClose={onClose}>
      <SheetHead title={t("app.soloPlan.editTargetsTitle")} onClose={onClose} />
      {content()}
    </Sheet>
  );
}
