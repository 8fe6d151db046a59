import { roundTo } from "@/domain/numbers";
import { formatNutritionNumber } from "@/domain/nutrition/macros";
import type { NutritionPosterState } from "@/domain/nutrition/next-meal";
import { planMealLabel } from "@/domain/nutrition/plan-meals";
import type { PlannedMealEntry } from "@/domain/nutrition/planned-meals";
import type { Macros } from "@/domain/nutrition/records";
import { useI18n } from "@/i18n/provider";
import { joinNames } from "@/i18n/translate";
import { PosterCard, type PosterCardProps } from "@/ui/poster/PosterCard";
import { PosterMetaRow } from "@/ui/poster/PosterMetaRow";
import { POSTER_SUBTITLE } from "@/ui/poster/palette";
import { PosterButton, PosterRoundButton } from "@/ui/poster/poster-buttons";
import { useSpokenFigures } from "@/ui/spoken-figures";
import { Text } from "@/ui/Text";
import { plannedFoodName } from "./meal-requests";

const SPACING = { paddingVertical: 18, actionsGap: 10 };

const PosterSubtitle = ({ children }: { children: string }) => (
  <Text tone="inherit" numberOfLines={1} className="mt-4 text-13" style={{ color: POSTER_SUBTITLE }}>
    {children}
  </Text>
);

type MealActions = Record<"onAteItAll" | "onLogWhatYouAte" | "onSwap", (entry: PlannedMealEntry) => void>;

interface NextMealPosterProps extends MealActions {
  poster: NutritionPosterState;
  eaten: Macros;
  targets: Macros;
  onScan: (entry?: PlannedMealEntry) => void;
  onSearch: () => void;
  onQuickAdd: () => void;
  onViewDay: () => void;
  onMessageCoach: () => void;
}

/** The next planned meal, or what there is to do without one. */
export function NextMealPoster({ poster, eaten, targets, ...actions }: NextMealPosterProps) {
  const { t } = useI18n();
  const say = useSpokenFigures();
  if (poster.kind === "meal")
    return <MealPoster entry={poster.entry} isMissed={poster.isMissed} {...actions} />;

  const over = roundTo(eaten.calories - targets.calories);
  const difference = t(`app.nutritionScreen.poster.${over > 0 ? "overTarget" : "underTarget"}`, {
    calories: formatNutritionNumber(Math.abs(over)),
  });
  const contentByKind = {
    allEaten: {
      eyebrow: t("app.nutritionScreen.poster.doneEyebrow"),
      title: t("app.nutritionScreen.poster.allEatenTitle"),
      subtitle: difference,
      buttons: (
        <PosterButton
          appearance="outline"
          label={t("app.nutritionScreen.poster.viewDay")}
          onPress={actions.onViewDay}
        />
      ),
    },
    noPlan: {
      eyebrow: t("app.nutritionScreen.poster.noPlanEyebrow"),
      title: t("app.nutritionScreen.poster.noPlanTitle"),
      subtitle: null,
      buttons: (
        <>
          <PosterButton
            appearance="brand"
            iconName="ph-camera"
            label={t("app.nutritionScreen.poster.scanMeal")}
            onPress={() => actions.onScan()}
          />
          <PosterRoundButton
            iconName="ph-magnifying-glass"
            accessibilityLabel={t("app.nutritionScreen.poster.search")}
            onPress={actions.onSearch}
          />
          <PosterRoundButton
            iconName="ph-lightning"
            accessibilityLabel={t("app.nutritionScreen.poster.quickAdd")}
            onPress={actions.onQuickAdd}
          />
        </>
      ),
    },
    waitingForCoach: {
      eyebrow: t("app.nutritionScreen.poster.coachEyebrow"),
      title: t("app.nutritionScreen.poster.waitingTitle"),
      subtitle: null,
      buttons: (
        <PosterButton
          appearance="brand"
          label={t("app.nutritionScreen.poster.messageCoach")}
          onPress={actions.onMessageCoach}
        />
      ),
    },
  };
  const { eyebrow, title, subtitle, buttons } = contentByKind[poster.kind];
  const card: PosterCardProps = { ...SPACING, eyebrow, title, contentKey: poster.kind, actions: buttons };
  return (
    <PosterCard
      {...card}
      accessibilityLabel={[eyebrow, title, subtitle && (say(subtitle) ?? subtitle)]
        .filter(Boolean)
        .join(", ")}
    >
      {subtitle ? <PosterSubtitle>{subtitle}</PosterSubtitle> : null}
    </PosterCard>
  );
}

function MealPoster({
  entry,
  isMissed,
  onAteItAll,
  onLogWhatYouAte,
  onSwap,
  onScan,
}: MealActions & Pick<NextMealPosterProps, "onScan"> & { entry: PlannedMealEntry; isMissed: boolean }) {
  const { t, locale } = useI18n();
  const { id, meal, slotTime, foodRows, totals, itemCount } = entry;
  const title = planMealLabel(meal, t);
  const names = foodRows.map((food) => plannedFoodName(food, locale, t));
  const protein = roundTo(totals.protein);
  return (
    <PosterCard
      {...SPACING}
      bigNumber={slotTime.slice(0, 2)}
      numberFontSize={108}
      numberOffsetEnd={-8}
      numberOffsetTop={-18}
      eyebrow={t(`app.nutritionScreen.poster.${isMissed ? "missedEyebrow" : "nextEyebrow"}`, {
        time: slotTime,
      })}
      title={title}
      titleLines={1}
      contentKey={`${id}-${isMissed}`}
      accessibilityLabel={t("app.nutritionScreen.poster.spoken", {
        meal: title,
        time: slotTime,
        calories: roundTo(totals.calories),
        protein,
        count: itemCount,
        items: joinNames(names, t),
      })}
      actions={
        <>
          {isMissed ? (
            <PosterButton
              appearance="brand"
              label={t("app.nutritionScreen.poster.logWhatYouAte")}
              onPress={() => onLogWhatYouAte(entry)}
            />
          ) : (
            <PosterButton
              appearance="brand"
              iconName="ph-check"
              label={t("app.nutritionScreen.poster.ateItAll")}
              onPress={() => onAteItAll(entry)}
            />
          )}
          <PosterRoundButton
            iconName="ph-camera"
            accessibilityLabel={t("app.nutritionScreen.poster.scan")}
            onPress={() => onScan(entry)}
          />
          <PosterRoundButton
            iconName="ph-arrows-left-right"
            accessibilityLabel={t("app.nutritionScreen.poster.swap")}
            onPress={() => onSwap(entry)}
          />
        </>
      }
    >
      <PosterSubtitle>{names.join(" · ")}</PosterSubtitle>
      <PosterMetaRow
        items={[
          { value: formatNutritionNumber(totals.calories), label: t("app.nutritionScreen.unitKcal") },
          {
            value: `${protein} ${t("app.nutritionScreen.unitGram")}`,
            label: t("app.nutritionScreen.poster.proteinLabel"),
          },
          { value: itemCount, label: t("app.nutritionScreen.poster.itemsLabel", { count: itemCount }) },
        ]}
      />
    </PosterCard>
  );
}
