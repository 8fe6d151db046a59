import type { ListenForBack } from "./back-stack";

/**
 * The browser's Back button, when no listener of `onBackKey` has handled it. Never called on Android, where the navigator
 * does the rest.
 */
export const onBrowserBack: ListenForBack = () => () => undefined;

/** Makes the browser ask before it closes or reloads the app while `hasUnsaved` returns true. */
export const askBeforeUnload = (_hasUnsaved: () => boolean): void => undefined;
