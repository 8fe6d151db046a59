import { memo } from "react";
import Animated, { FadeInDown } from "react-native-reanimated";
import type { DraftItem } from "@/domain/nutrition/meal-breakdown";
import { IngredientRow, type IngredientRowProps } from "./IngredientRow";
import type { BreakdownEdits } from "./use-meal-breakdown-draft";

const STAGGER_MS = 50;

interface EatenRowProps extends Pick<IngredientRowProps, "isExpanded" | "isLogged" | "disabled"> {
  draftItem: DraftItem;
  index: number;
  edits: BreakdownEdits;
  onToggle: (id: string) => void;
  onReplace: (id: string) => void;
}

/** A row of the eaten foods. Memoized, so that typing into one doesn't re-render the others. */
export const EatenRow = memo(function EatenRow({ index, edits, onToggle, onReplace, ...row }: EatenRowProps) {
  const { id } = row.draftItem;
  return (
    <Animated.View
      entering={FadeInDown.delay(index * STAGGER_MS)
        .springify()
        .damping(18)}
    >
      <IngredientRow
        {...row}
        isFirst={index === 0}
        onToggleExpanded={() => onToggle(id)}
        onChangeAmount={(text) => edits.setAmount(id, text)}
        onStepAmount={(direction) => edits.stepAmount(id, direction)}
        onChangeUnit={(unit) => edits.setUnit(id, unit)}
        onReplace={() => onReplace(id)}
        onRemove={() => edits.markNotEaten(id)}
      />
    </Animated.View>
  );
});
