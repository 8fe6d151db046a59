/** What a coach lets a client do without asking. */
export interface ClientPermissions {
  canSwapExercise: boolean;
  canLogExtraFood: boolean;
  canUseAiFoodLog: boolean;
  canEditFoodPlan: boolean;
  canLogWorkout: boolean;
}

/** The defaults until the coach has chosen. */
export const DEFAULT_CLIENT_PERMISSIONS: ClientPermissions = {
  canSwapExercise: false,
  canLogExtraFood: false,
  canUseAiFoodLog: false,
  canEditFoodPlan: false,
  canLogWorkout: true,
};

export const CLIENT_PERMISSION_KEYS = Object.keys(DEFAULT_CLIENT_PERMISSIONS) as (keyof ClientPermissions)[];

/** What a coach allows the signed-in client. */
export interface OwnPermissions {
  hasCoach?: boolean;
  permissions?: Partial<ClientPermissions> | null;
}
