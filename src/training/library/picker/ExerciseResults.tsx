import type { Ref } from "react";
import { FlatList, View } from "react-native";
import { exerciseDetail } from "@/domain/training/exercise-choice";
import type { ExercisePickerItem, ExerciseViewMode, ListedExercise } from "@/domain/training/exercise-list";
import { exerciseName } from "@/domain/training/exercise-name";
import { useI18n } from "@/i18n/provider";
import { KEYBOARD_DISMISS_MODE } from "@/platform/keyboard/keyboard";
import { CircularProgress } from "@/ui/CircularProgress";
import { LoadFailed } from "@/ui/LoadFailed";
import { Text } from "@/ui/Text";
import { usePointerEventsOnceSeen } from "@/ui/use-pointer-events-once-seen";
import type { ExerciseChoiceProps } from "./choice";
import { ExerciseGridCard } from "./ExerciseGridCard";
import { ExerciseListRow } from "./ExerciseListRow";
import { GRID_COLUMN_GAP, pairHeightOf } from "./layout";
import type { useExercisePickerResults } from "./use-exercise-picker-results";
import { NEAR_THE_END } from "./use-next-page";

const END_CLEARANCE = 24;

interface ExerciseResultsProps extends Pick<ExerciseChoiceProps, "isSingle" | "onToggle" | "onPreview"> {
  list: Ref<FlatList<ExercisePickerItem>>;
  results: ReturnType<typeof useExercisePickerResults>;
  viewMode: ExerciseViewMode;
  selectedIds: ReadonlySet<string | undefined>;
  onToggleFavorite: (exercise: ListedExercise, isFavorite: boolean) => void;
}

export function ExerciseResults({
  list,
  results,
  viewMode,
  selectedIds,
  isSingle,
  onToggle,
  onPreview,
  onToggleFavorite,
}: ExerciseResultsProps) {
  const { t, locale } = useI18n();
  const { items, places, heights, cardWidth, favoriteIds } = results;
  const touches = usePointerEventsOnceSeen(items.map(({ key }) => key).join());

  const choiceOf = (exercise: ListedExercise) => ({
    exercise,
    name: exerciseName(exercise, locale),
    detail: exerciseDetail(exercise, t),
    isSelected: selectedIds.has(exercise.id),
    isSingle,
    aboutLabel: t("app.workout.detail.about"),
    onToggle,
    onPreview,
  });

  const renderItem = ({ item }: { item: ExercisePickerItem }) => {
    if (item.type === "exercise")
      return <ExerciseListRow {...choiceOf(item.exercise)} height={heights.row} />;
    if (item.type === "header")
      return (
        <View className="justify-end pb-6" style={{ height: heights.header }}>
          <Text staysOneLine accessibilityRole="header" className="font-bold text-15">
            {item.title}
          </Text>
        </View>
      );
    return (
      <View
        className="flex-row items-start"
        style={{ height: pairHeightOf(cardWidth, heights), gap: GRID_COLUMN_GAP }}
      >
        {item.exercises.map((exercise) => {
          const isFavorite = favoriteIds.has(exercise.id);
          return (
            <ExerciseGridCard
              key={exercise.id}
              {...choiceOf(exercise)}
              width={cardWidth}
              captionHeight={heights.caption}
              isFavorite={isFavorite}
              favoriteLabel={t(isFavorite ? "app.workout.detail.unfavorite" : "app.workout.detail.favorite")}
              onToggleFavorite={onToggleFavorite}
            />
          );
        })}
      </View>
    );
  };

  const failure = results.failed ? (
    <LoadFailed text={t("mobile.exercisePicker.loadFailed")} onRetry={results.retry} />
  ) : null;
  const nothing = results.isLoadingFirst ? (
    <CircularProgress size="large" className="py-40" />
  ) : (
    (failure ?? (
      <Text tone="secondary" className="py-40 text-center">
        {t("app.library.addExercise.noResults")}
      </Text>
    ))
  );

  return (
    <FlatList
      // Remounted, as rows have another height in each view.
      key={viewMode}
      ref={list}
      data={items}
      extraData={renderItem}
      renderItem={renderItem}
      keyExtractor={(item) => item.key}
      getItemLayout={(_, index) => places[index] ?? { length: 0, offset: 0, index }}
      initialNumToRender={10}
      maxToRenderPerBatch={10}
      updateCellsBatchingPeriod={40}
      windowSize={7}
      removeClippedSubviews
      onEndReached={results.wantMore}
      onEndReachedThreshold={NEAR_THE_END}
      keyboardDismissMode={KEYBOARD_DISMISS_MODE}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
      contentContainerStyle={{ pointerEvents: touches }}
      ListEmptyComponent={nothing}
      ListFooterComponent={
        <View style={{ paddingBottom: END_CLEARANCE }}>
          {results.isLoadingMore ? <CircularProgress className="py-12" /> : null}
          {items.length > 0 ? failure : null}
        </View>
      }
    />
  );
}
