import { useRef, useState } from "react";
import { type FlatList, View } from "react-native";
import {
  chosenFilterCount,
  EMPTY_EXERCISE_FILTERS,
  type ExerciseFilters,
  SOURCE_FAVORITES,
  toggledValue,
} from "@/domain/training/exercise-filters";
import type { ExercisePickerItem, ListedExercise } from "@/domain/training/exercise-list";
import { bodyPartLabel, EXERCISE_MUSCLE_GROUPS } from "@/domain/training/exercise-taxonomy";
import type { Exercise } from "@/domain/training/records";
import { useExerciseFilterOptions, useExerciseSelection } from "@/hooks/training/exercise-picking";
import { useToggleFavoriteExercise } from "@/hooks/training/exercises";
import { useI18n } from "@/i18n/provider";
import { AboveKeyboard } from "@/ui/AboveKeyboard";
import { useBackKey } from "@/ui/back-key";
import { ConfirmDialog } from "@/ui/ConfirmDialog";
import { feedback } from "@/ui/feedback";
import { useOwnSave } from "@/ui/use-own-save";
import { ExerciseDetailSheet } from "../ExerciseDetailSheet";
import { ActiveFilters } from "./ActiveFilters";
import { ExerciseFilterSheet } from "./ExerciseFilterSheet";
import { ExerciseResults } from "./ExerciseResults";
import { ExerciseSearchField } from "./ExerciseSearchField";
import { MuscleStrip } from "./MuscleStrip";
import { PickerHeader } from "./PickerHeader";
import { ResultsHeader } from "./ResultsHeader";
import { SelectionTray } from "./SelectionTray";
import { useExercisePickerResults } from "./use-exercise-picker-results";
import { readSavedViewMode, saveViewMode } from "./view-mode";

export interface ExercisePickerProps {
  open: boolean;
  title?: string | null;
  /** Only one exercise can be chosen, to replace another. */
  isSingle?: boolean;
  /** The caller is saving: the page can neither be closed nor save again. */
  busy?: boolean;
  /** The label of the save button for a number of exercises. */
  saveLabel?: ((count: number) => string) | null;
  /** The body parts that the page opens with. */
  initialBodyParts?: readonly string[];
  excludeExerciseId?: string | null;
  onCancel: () => void;
  /** Called with the exercises in the order of choosing. The caller closes the page. */
  onSave: (exercises: Exercise[]) => void;
}

/** The page's content, with the state of one opening. */
export function ExercisePicker({
  open,
  title,
  isSingle = false,
  busy = false,
  saveLabel,
  initialBodyParts = [],
  excludeExerciseId,
  onCancel,
  onSave,
}: ExercisePickerProps) {
  const { t } = useI18n();
  const [text, setText] = useState("");
  const [isSearchShown, setIsSearchShown] = useState(false);
  const [filters, setFilters] = useState<ExerciseFilters>({
    ...EMPTY_EXERCISE_FILTERS,
    bodyParts: initialBodyParts,
  });
  const [isFilterSheetOpen, setIsFilterSheetOpen] = useState(false);
  const [viewMode, setViewMode] = useState(readSavedViewMode);
  const [listSize, setListSize] = useState({ width: 0, height: 0 });
  const [preview, setPreview] = useState<Exercise | null>(null);
  const [isDiscarding, setIsDiscarding] = useState(false);
  // The coach's editor closes the page at once: there `busy` may mean an earlier choice.
  const { isLocked, save } = useOwnSave(busy, onSave);

  const { selectedIds, toggleSelect, pickedExercises } = useExerciseSelection({ single: isSingle });
  const selected = pickedExercises();
  const count = selected.length;
  const { bodyPartOptions } = useExerciseFilterOptions(EXERCISE_MUSCLE_GROUPS);
  const { mutate: toggleFavorite } = useToggleFavoriteExercise({ tellFailure: true });
  const results = useExercisePickerResults({
    open,
    text,
    filters,
    excludeExerciseId,
    viewMode,
    ...listSize,
  });

  // New results are shown from the top.
  const list = useRef<FlatList<ExercisePickerItem>>(null);
  const showTop = () => list.current?.scrollToOffset({ offset: 0, animated: false });
  const search = (next: string) => {
    setText(next);
    showTop();
  };
  const filter = (next: ExerciseFilters) => {
    setFilters(next);
    showTop();
  };
  const toggle = (exercise: Exercise) => {
    // The page closes once its choice is saved: a change would come too late and be lost.
    if (isLocked) return;
    feedback("select");
    toggleSelect(exercise);
  };
  const changeFavorite = (exercise: ListedExercise, isFavorite: boolean) => {
    feedback("select");
    toggleFavorite({ exerciseId: exercise.id, isFavorite, exercise });
  };

  const close = () => {
    if (busy) return;
    if (preview) setPreview(null);
    else if (isSingle || count === 0) onCancel();
    else setIsDiscarding(true);
  };
  const toggleSearch = () => {
    if (isSearchShown) search("");
    setIsSearchShown(!isSearchShown);
  };
  useBackKey(open, () => {
    // The preview lies over the search.
    if (isSearchShown && !preview && !busy) toggleSearch();
    else close();
    return true;
  });

  const [onlyBodyPart, ...otherBodyParts] = filters.bodyParts;
  const heading = results.isBrowsing ? "app.library.addExercise.all" : "app.library.addExercise.results";
  const trayLabel = isSingle
    ? t("mobile.exercisePicker.replace")
    : (saveLabel?.(count) ?? t("mobile.exercisePicker.addCount", { count }));
  const previewLabel = selectedIds.includes(preview?.id)
    ? t("mobile.exerciseDetail.removeFromSelection")
    : isSingle
      ? t("mobile.exercisePicker.replace")
      : null;

  return (
    <View className="flex-1 gap-12">
      <PickerHeader
        title={title || t("app.library.addExercise.title")}
        busy={busy}
        isSearchShown={isSearchShown}
        filterCount={chosenFilterCount(filters)}
        onClose={close}
        onToggleSearch={toggleSearch}
        onOpenFilters={() => setIsFilterSheetOpen(true)}
      />
      {isSearchShown ? (
        <ExerciseSearchField text={text} isBusy={results.isRefetching} onChange={search} />
      ) : null}
      <MuscleStrip
        favoritesLabel={t("mobile.exercisePicker.favorites")}
        isFavoritesSelected={filters.sources.includes(SOURCE_FAVORITES)}
        onToggleFavorites={() => {
          feedback("select");
          filter({ ...filters, sources: toggledValue(filters.sources, SOURCE_FAVORITES) });
        }}
        items={bodyPartOptions.map(({ value, label, icon }) => ({
          value,
          label,
          iconSource: icon,
          isSelected: filters.bodyParts.includes(value),
          onPress: () => {
            feedback("select");
            filter({ ...filters, bodyParts: toggledValue(filters.bodyParts, value) });
          },
        }))}
      />
      <ActiveFilters filters={filters} onChange={filter} />
      <ResultsHeader
        heading={onlyBodyPart && otherBodyParts.length === 0 ? bodyPartLabel(t, onlyBodyPart) : t(heading)}
        count={results.resultCount}
        viewMode={viewMode}
        onChangeViewMode={(next) => {
          setViewMode(next);
          saveViewMode(next);
        }}
      />
      <View
        className="flex-1"
        onLayout={({ nativeEvent: { layout } }) =>
          setListSize({ width: Math.round(layout.width), height: Math.round(layout.height) })
        }
      >
        <AboveKeyboard>
          <ExerciseResults
            list={list}
            results={results}
            viewMode={viewMode}
            selectedIds={new Set(selectedIds)}
            isSingle={isSingle}
            onToggle={toggle}
            onPreview={setPreview}
            onToggleFavorite={changeFavorite}
          />
          {/* The tray's height is reserved: if it appeared over a row, it would get the tap meant for that row. */}
          <View className="min-h-68 pt-8">
            {count > 0 ? (
              <SelectionTray
                exercises={selected}
                label={trayLabel}
                busy={busy}
                onPress={() => save([...selected])}
              />
            ) : null}
          </View>
        </AboveKeyboard>
      </View>
      <ExerciseFilterSheet
        open={isFilterSheetOpen}
        filters={filters}
        resultCount={results.resultCount}
        isCounting={results.isCounting}
        onChange={filter}
        onClose={() => setIsFilterSheetOpen(false)}
      />
      <ConfirmDialog
        destructive
        open={isDiscarding}
        title={t("mobile.exercisePicker.discardTitle")}
        body={t("mobile.exercisePicker.discardBody", { count })}
        confirmLabel={t("mobile.exercisePicker.discardConfirm")}
        cancelLabel={t("mobile.exercisePicker.keepSelecting")}
        onCancel={() => setIsDiscarding(false)}
        onConfirm={() => {
          setIsDiscarding(false);
          onCancel();
        }}
      />
      <ExerciseDetailSheet
        open={preview !== null}
        exercise={preview}
        addLabel={previewLabel}
        onClose={() => setPreview(null)}
        onAdd={(exercise) => {
          toggle(exercise);
          setPreview(null);
        }}
      />
    </View>
  );
}
