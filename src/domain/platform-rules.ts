export const NATIVE_ALLOWED_ROLES = Object.freeze(["client", "coach", "company", "superadmin"] as const);

export type NativeRole = (typeof NATIVE_ALLOWED_ROLES)[number];

/** Whether someone with this role has a workspace in the app; others use the web. */
export const isRoleAllowedInNativeApp = (role: unknown): role is NativeRole =>
  NATIVE_ALLOWED_ROLES.some((allowed) => allowed === role);

// Ready for use: no screen needs it yet.
export const canOpenRoleHere = isRoleAllowedInNativeApp;

// Ready for use: no screen needs it yet.
export const isNativeApp = () => true;
// Ready for use: no screen needs it yet.
export const nativePlatform = () => "android";

/** Bills are not paid through the payment provider's web page from inside the app. */
export const canUseWebCheckout = () => false;
// Ready for use: no screen needs it yet.
export const canRegisterStaffAccount = () => false;
// Ready for use: no screen needs it yet.
export const canInstallPwa = () => false;
