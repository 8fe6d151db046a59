import { type ReactNode, useState } from "react";
import { numberFormatFor } from "@/domain/formatters";
import { GENDERS, GOALS, LEVELS, type OnboardingAnswers, STORAGE_MODES } from "@/domain/onboarding/answers";
import { numberRange } from "@/domain/onboarding/number-range";
import { useI18n } from "@/i18n/provider";
import { Text } from "@/ui/Text";
import { ChoiceStack } from "./controls/ChoiceStack";
import { GoalCards } from "./controls/GoalCards";
import { PageHeading } from "./controls/PageHeading";
import { WheelPicker } from "./controls/WheelPicker";
import { useIsCrowded } from "./use-is-crowded";

export interface QuestionProps {
  answers: OnboardingAnswers;
  /** Takes the answers that have changed. */
  onChange: (answers: Partial<OnboardingAnswers>) => void;
}

// Everyone answers in years, centimetres and kilograms, whatever units the app shows later.
const AGES = numberRange(14, 90);
const HEIGHTS = numberRange(120, 220);
const WEIGHTS = numberRange(35, 200, 0.5);

interface ChoiceQuestionProps {
  title: string;
  hint: string;
  children: ReactNode;
}

/** A question with its answers. */
function ChoiceQuestion({ title, hint, children }: ChoiceQuestionProps) {
  const isCrowded = useIsCrowded();
  return (
    <>
      <PageHeading title={title} hint={isCrowded ? undefined : hint} />
      {children}
      {isCrowded ? (
        <Text tone="secondary" className="text-16">
          {hint}
        </Text>
      ) : null}
    </>
  );
}

export function GenderQuestion({ answers, onChange }: QuestionProps) {
  const { t } = useI18n();
  const title = t("app.onboarding.basics.genderTitle");
  return (
    <ChoiceQuestion title={title} hint={t("app.onboarding.basics.hint")}>
      <ChoiceStack
        options={GENDERS.map((id) => ({
          id,
          label: t(`app.auth.profile.gender.${id}`),
          testId: `gender-${id}`,
        }))}
        value={answers.gender}
        onChange={(gender) => onChange({ gender })}
        ariaLabel={title}
      />
    </ChoiceQuestion>
  );
}

export function AgeQuestion({ answers, onChange }: QuestionProps) {
  const { t } = useI18n();
  const title = t("app.onboarding.basics.ageTitle");
  return (
    <>
      <PageHeading title={title} />
      <WheelPicker
        values={AGES}
        value={answers.ageYears}
        onChange={(ageYears) => onChange({ ageYears })}
        unit={t("app.auth.profile.years")}
        ariaLabel={title}
      />
    </>
  );
}

export function HeightQuestion({ answers, onChange }: QuestionProps) {
  const { t, locale } = useI18n();
  const title = t("app.onboarding.basics.heightTitle");
  return (
    <>
      <PageHeading title={title} />
      <WheelPicker
        values={HEIGHTS}
        value={answers.heightCm}
        onChange={(heightCm) => onChange({ heightCm })}
        unit={t("progress.bodyMap.unit")}
        ariaLabel={title}
        formatValue={numberFormatFor(locale, { decimals: 1 }).format}
      />
    </>
  );
}

export function WeightQuestion({ answers, onChange }: QuestionProps) {
  const { t, locale } = useI18n();
  const title = t("app.onboarding.basics.weightTitle");
  return (
    <>
      <PageHeading title={title} />
      <WheelPicker
        values={WEIGHTS}
        value={answers.weightKg}
        onChange={(weightKg) => onChange({ weightKg })}
        unit={t("common.kg")}
        ariaLabel={title}
        formatValue={numberFormatFor(locale, { decimals: 1 }).format}
      />
    </>
  );
}

export function GoalQuestion({ answers, onChange }: QuestionProps) {
  const { t } = useI18n();
  const title = t("app.onboarding.goal.title");
  // A goal that staff have chosen stays available, even if the client tries another one.
  const [isSportOffered] = useState(answers.goal === "sportActive");
  return (
    <ChoiceQuestion title={title} hint={t("app.onboarding.goal.hint")}>
      <GoalCards
        options={[
          ...GOALS.map((id) => ({
            id,
            label: t(`app.auth.profile.goal.${id}`),
            description: t(`app.onboarding.goal.describe.${id}`),
          })),
          ...(isSportOffered
            ? [{ id: "sportActive" as const, label: t("coach.nutrition.goal.sportActive") }]
            : []),
        ]}
        value={answers.goal}
        onChange={(goal) => onChange({ goal })}
        ariaLabel={title}
      />
    </ChoiceQuestion>
  );
}

export function LevelQuestion({ answers, onChange }: QuestionProps) {
  const { t } = useI18n();
  const title = t("app.onboarding.training.levelTitle");
  return (
    <ChoiceQuestion title={title} hint={t("app.onboarding.training.levelHint")}>
      <ChoiceStack
        options={LEVELS.map((id) => ({ id, label: t(`app.onboarding.training.level.${id}`) }))}
        value={answers.level}
        onChange={(level) => onChange({ level })}
        ariaLabel={title}
      />
    </ChoiceQuestion>
  );
}

export function StorageQuestion({ answers, onChange }: QuestionProps) {
  const { t } = useI18n();
  const title = t("app.onboarding.storage.title");
  return (
    <ChoiceQuestion title={title} hint={t("app.onboarding.storage.hint")}>
      <ChoiceStack
        options={STORAGE_MODES.map((id) => ({
          id,
          label: t(`app.onboarding.storage.${id}Title`),
          description: t(`app.onboarding.storage.${id}Body`),
          testId: `storage-mode-${id}`,
        }))}
        value={answers.dataStorageMode}
        onChange={(dataStorageMode) => onChange({ dataStorageMode })}
        ariaLabel={title}
      />
      {answers.dataStorageMode === "local" ? (
        <Text tone="inherit" aria-live="polite" className="text-14 text-warning-letters">
          {t("app.onboarding.storage.localWarning")}
        </Text>
      ) : null}
    </ChoiceQuestion>
  );
}
