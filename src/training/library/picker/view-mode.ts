import { type ExerciseViewMode, VIEW_MODE_GRID, VIEW_MODE_LIST } from "@/domain/training/exercise-list";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";

const KEY = "korvane.exercisePicker.viewMode";

export const readSavedViewMode = (): ExerciseViewMode =>
  readDeviceItem(KEY) === VIEW_MODE_GRID ? VIEW_MODE_GRID : VIEW_MODE_LIST;

export const saveViewMode = (viewMode: ExerciseViewMode) => writeDeviceItem(KEY, viewMode);
