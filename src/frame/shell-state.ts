import { type DailyCounts, EMPTY_DAILY_COUNTS } from "@/domain/day/day-counts";
import { WATER_GOAL_LITERS } from "@/domain/day/goals";
import { roundTo } from "@/domain/numbers";
import type { WorkoutSummaryStats } from "@/domain/training/session-summary";
import type { SessionRoutine } from "./session-routine";

/** The tabs with a button in the bar; "progress" and "messages" have none. */
export const TABS_BASE = [{ id: "day" }, { id: "train" }, { id: "nutrition" }, { id: "more" }] as const;

/** The counters of a day: water in litres, coffee in cups. */
export const COUNTS = [
  { id: "water", step: 0.5, goal: WATER_GOAL_LITERS, up: true, icon: "ph-drop" },
  { id: "coffee", step: 1, goal: 3, up: false, icon: "ph-coffee" },
] as const;
export type CountId = (typeof COUNTS)[number]["id"];

/** Dialogs that only explain something. */
export const GENERIC = [
  { id: "privacy", icon: "ph-shield-check" },
  { id: "learn", icon: "ph-graduation-cap" },
  { id: "sync", icon: "ph-arrows-clockwise" },
  { id: "v2", icon: "ph-sparkle" },
] as const;
export type GenericDialogKey = (typeof GENERIC)[number]["id"];

const WORKOUT_SHEETS = ["workoutSession", "workoutRpe", "workoutSummary"] as const;

export type ShellSheetKey =
  | (typeof WORKOUT_SHEETS)[number]
  | "workoutTemplates"
  | "trainingPlan"
  | "newWorkout"
  | "supplementPlan"
  | "mealPlan"
  | "notifications"
  | "language"
  | "units"
  | "profile"
  | "appearance"
  | "suggest"
  | "recipes"
  | "findCoaches"
  | "dataStorage"
  | "learn";

export type ShellDialogKey =
  | GenericDialogKey
  | "logCount"
  | "weight"
  | "measure"
  | "photo"
  | "sleep"
  | "bodyFat"
  | "mindful"
  | "cycle"
  | "connectedApps";

/** Fields that have to be set with a sheet, which would otherwise show what was opened last. */
interface SheetSubjects {
  trainingPlan: "trainingPlanProgramId" | "trainingPlanStart";
  newWorkout: "workoutEditId";
}
export type PlainSheetKey = Exclude<ShellSheetKey, keyof SheetSubjects>;
export type PlainDialogKey = Exclude<ShellDialogKey, "logCount">;

/** What the client's tabs share. */
export interface ShellState {
  sheet: ShellSheetKey | null;
  /** The tab on which `sheet` was last written. Leaving it closes the sheet, except for those of a running workout. */
  sheetTab?: string | null;
  /** Incremented whenever `sheet` is written: tells one opening of a sheet from the next. */
  sheetOpening: number;
  dialog: ShellDialogKey | null;
  dialogOpening: number;
  /** Which counter the dialog "logCount" edits. */
  logCountId: CountId | null;
  fabOpen: boolean;
  counts: DailyCounts;
  workoutRoutine: SessionRoutine | null;
  /** The routine being edited; null for a new one. */
  workoutEditId: string | null;
  workoutEditReturn: PlainSheetKey | null;
  trainingPlanProgramId: string | null;
  trainingPlanStart: "quick" | null;
  workoutLogId: string | null;
  workoutOutboxEntryId?: string | null;
  workoutStats: WorkoutSummaryStats | null;
  /** From 1 to 10; null when it was skipped. */
  workoutRating: number | null;
  /** The workout's log, or its rating, is still queued. */
  workoutOffline: boolean;
}

type SheetChange =
  | { sheet?: PlainSheetKey | null }
  | {
      [Key in keyof SheetSubjects]: { sheet: Key } & Pick<ShellState, SheetSubjects[Key]>;
    }[keyof SheetSubjects];
type DialogChange = { dialog?: PlainDialogKey | null } | { dialog: "logCount"; logCountId: CountId };

/** Changes by a caller. With a sheet or a dialog they have to include what it is to show. */
export type ShellChanges = Partial<Omit<ShellState, "sheet" | "dialog">> & SheetChange & DialogChange;

export const SHELL_START: ShellState = {
  sheet: null,
  sheetOpening: 0,
  dialog: null,
  dialogOpening: 0,
  logCountId: null,
  fabOpen: false,
  counts: EMPTY_DAILY_COUNTS,
  workoutRoutine: null,
  workoutEditId: null,
  workoutEditReturn: null,
  trainingPlanProgramId: null,
  trainingPlanStart: null,
  workoutLogId: null,
  workoutStats: null,
  workoutRating: null,
  workoutOffline: false,
};

/** A running workout stays open when the tab changes or a notification is tapped. */
const isWorkoutSheet = (sheet: ShellState["sheet"]): boolean =>
  WORKOUT_SHEETS.some((workoutSheet) => workoutSheet === sheet);

/** Merges the changes. Writing `sheet`, also to close it, binds it to the current tab. */
export const withChanges = (state: ShellState, changes: Partial<ShellState>, tab: string): ShellState => ({
  ...state,
  ...changes,
  ...("sheet" in changes && { sheetTab: tab, sheetOpening: state.sheetOpening + 1 }),
  ...("dialog" in changes && { dialogOpening: state.dialogOpening + 1 }),
});

/** Whether the sheet that was open in `drawn` is still open. */
export const hasSheetOf = (drawn: ShellState, now: ShellState): boolean =>
  now.sheet === drawn.sheet && now.sheetOpening === drawn.sheetOpening;
export const hasDialogOf = (drawn: ShellState, now: ShellState): boolean =>
  now.dialog === drawn.dialog && now.dialogOpening === drawn.dialogOpening;

export const withStep = (state: ShellState, id: CountId, delta: number): ShellState => ({
  ...state,
  counts: { ...state.counts, [id]: Math.max(0, roundTo(state.counts[id] + delta, 1)) },
});

/** The state after a change of tab: a sheet of another tab is closed, along with the dialog and the menu. */
export function onTab(state: ShellState, tab: string): ShellState {
  const { sheet, sheetTab } = state;
  if (!sheet || !sheetTab || sheetTab === tab || isWorkoutSheet(sheet)) return state;
  return { ...state, sheet: null, sheetTab: null, dialog: null, fabOpen: false };
}

/** The state after a notification was tapped. */
export const clearedForNotification = (state: ShellState): ShellState => ({
  ...state,
  sheet: isWorkoutSheet(state.sheet) ? state.sheet : null,
  dialog: null,
  logCountId: null,
  fabOpen: false,
});
