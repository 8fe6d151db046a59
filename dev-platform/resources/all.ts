import { guardConsole } from "../access";
import type { Platform } from "../app";
import { registerAuth } from "./auth";
import { registerAvailability } from "./availability";
import { registerBackup } from "./backup";
import { deliverBills, registerBills } from "./bills";
import { registerClientAccounts } from "./client-accounts";
import { registerClientDays } from "./client-days";
import { registerClients } from "./clients";
import { registerCoachClients } from "./coach-clients";
import { registerCoachHome } from "./coach-home";
import { registerCoachMoney } from "./coach-money";
import { registerCoachProfile } from "./coach-profile";
import { registerCoaches } from "./coaches";
import { registerCoaching } from "./coaching";
import { registerCompany } from "./company";
import { registerCompanyClients } from "./company-clients";
import { registerCompanyCoaches } from "./company-coaches";
import { registerCompanyPayouts } from "./company-payouts";
import { registerConsent } from "./consent";
import { registerDailyLogs } from "./daily-logs";
import { registerExercises } from "./exercises";
import { registerFeedback } from "./feedback";
import { registerFoodScan } from "./food-scan";
import { registerFoods } from "./foods";
import { registerGeneratedWorkouts } from "./generated-workouts";
import { registerHealth } from "./health";
import { registerLeads } from "./leads";
import { registerLogs } from "./logs";
import { registerMeasurements } from "./measurements";
import { registerMessages } from "./messages";
import { registerNotifications } from "./notifications";
import { registerNutrition } from "./nutrition";
import { registerOnboarding } from "./onboarding";
import { registerPlanTemplates } from "./plan-templates";
import { registerPlans } from "./plans";
import { registerPlatform } from "./platform";
import { registerPrograms } from "./programs";
import { registerPush } from "./push";
import { registerRecipes } from "./recipes";
import { registerRoutineExercises } from "./routine-exercises";
import { registerRoutines } from "./routines";
import { registerSessions } from "./sessions";
import { registerStorageMode } from "./storage-mode";
import { registerSuperadminAi } from "./superadmin-ai";
import { registerSuperadminFoods } from "./superadmin-foods";
import { registerSuperadminPeople } from "./superadmin-people";
import { registerSuperadminReports } from "./superadmin-reports";
import { registerSupplementTemplates } from "./supplement-templates";
import { registerSupplements } from "./supplements";
import { registerUsers } from "./users";
import { registerWorkoutLogs } from "./workout-logs";

/** Every resource of the platform. The first route that fits a request answers it. */
export const RESOURCES: ((platform: Platform) => void)[] = [
  guardConsole,
  deliverBills,
  registerAuth,
  registerLogs,
  registerUsers,
  registerCoaching,
  registerCoaches,
  registerCoachProfile,
  registerAvailability,
  registerCoachHome,
  registerCoachMoney,
  registerLeads,
  registerCoachClients,
  registerClientAccounts,
  registerClientDays,
  registerOnboarding,
  registerStorageMode,
  registerPush,
  registerBackup,
  registerDailyLogs,
  registerNutrition,
  registerPlans,
  registerPlanTemplates,
  registerSupplements,
  registerSupplementTemplates,
  registerMeasurements,
  registerClients,
  registerHealth,
  registerWorkoutLogs,
  registerPrograms,
  registerRoutines,
  registerRoutineExercises,
  registerExercises,
  registerGeneratedWorkouts,
  registerFoods,
  registerFoodScan,
  registerRecipes,
  registerMessages,
  registerNotifications,
  registerSessions,
  registerBills,
  registerPlatform,
  registerCompany,
  registerCompanyClients,
  registerCompanyCoaches,
  registerCompanyPayouts,
  registerConsent,
  registerFeedback,
  registerSuperadminFoods,
  registerSuperadminAi,
  registerSuperadminPeople,
  registerSuperadminReports,
];
