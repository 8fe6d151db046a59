import { useSyncExternalStore } from "react";
import { AppState, type AppStateStatus } from "react-native";

export type Visibility = "visible" | "hidden";

const visibilityIn = (state: AppStateStatus): Visibility => (state === "active" ? "visible" : "hidden");

/** Whether the app is on screen. */
export const currentVisibilityState = (): Visibility => visibilityIn(AppState.currentState);

/** Called at every change of the app's state, also from one hidden state to another. */
export function subscribeToVisibility(listener: (visibility: Visibility) => void): () => void {
  const subscription = AppState.addEventListener("change", (state) => listener(visibilityIn(state)));
  return () => subscription.remove();
}

export const useIsAppVisible = (): boolean =>
  useSyncExternalStore(subscribeToVisibility, () => currentVisibilityState() === "visible");
