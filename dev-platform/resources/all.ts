import type { Platform } from "../app";
import { registerAuth } from "./auth";
import { registerBackup } from "./backup";
import { registerDailyLogs } from "./daily-logs";
import { registerExercises } from "./exercises";
import { registerFoods } from "./foods";
import { registerLogs } from "./logs";
import { registerMeasurements } from "./measurements";
import { registerPrograms } from "./programs";
import { registerPush } from "./push";
import { registerRoutineExercises } from "./routine-exercises";
import { registerRoutines } from "./routines";
import { registerStorageMode } from "./storage-mode";
import { registerUsers } from "./users";
import { registerWorkoutLogs } from "./workout-logs";

/** Every resource of the platform. The first route that fits a request answers it. */
export const RESOURCES: ((platform: Platform) => void)[] = [
  registerAuth,
  registerLogs,
  registerUsers,
  registerStorageMode,
  registerDailyLogs,
  registerWorkoutLogs,
  registerMeasurements,
  registerPrograms,
  registerRoutines,
  registerRoutineExercises,
  registerExercises,
  registerFoods,
  registerPush,
  registerBackup,
];
