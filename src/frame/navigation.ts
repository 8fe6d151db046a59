import { router } from "expo-router";
import { ADMIN_HOME, CLIENT_HOME, CLIENT_TABS } from "@/data/device/role-destinations";

type Route = Parameters<typeof router.replace>[0];

const HOMES: readonly string[] = Object.values(ADMIN_HOME);
const WITHIN = ["/coach/", "/company/", "/superadmin/", ...CLIENT_TABS.map((tab) => `/${tab}`)];

/** The app's path for a destination; an unknown one leads to the client's home. */
export function routeForDestination(destination: string | null | undefined): string {
  if (!destination || destination === "/") return "/";
  const isKnown = HOMES.includes(destination) || WITHIN.some((start) => destination.startsWith(start));
  return isKnown ? destination : CLIENT_HOME;
}

/** Goes to a page; the back key leads home from there. */
export const openRoute = (path: string): void => router.navigate(path as Route);

export const replaceRoute = (path: string): void => router.replace(path as Route);

/** Replaces the whole navigation stack, so that nothing leads back to it. */
export function resetToRoute(path: string): void {
  if (router.canDismiss()) router.dismissAll();
  replaceRoute(path);
}

/** Does what Android's navigator does for the back key. Returns false if no page is left to go back to. */
export function goToPreviousPage(): boolean {
  if (!router.canGoBack()) return false;
  router.back();
  return true;
}

let isEntryInFront = false;

/** Called by the entry while it is in front. The returned function ends that. */
export function noteEntryInFront(): () => void {
  isEntryInFront = true;
  return () => {
    isEntryInFront = false;
  };
}

/**
 * Opens the entry, unless it is in front already. Several places hear of the end of a session: if each opened it anew,
 * the entry would forget what was tapped there meanwhile.
 */
export function resetToEntry(): void {
  if (!isEntryInFront || router.canDismiss()) resetToRoute("/");
}

/** The parameters in the URL of a staff screen. A screen keeps its state here, so that it survives a reload. */
export interface AdminRouteParams {
  /** The screen's id. */
  page?: string;
  /** The client whose page or chat is open. */
  client?: string;
  tab?: string;
  section?: string;
  /** The open page of the settings. */
  settingsPage?: string;
  /** "1": only what waits for a review. */
  pending?: string;
  /** "1": the chat begins with a draft that asks how the client is. */
  checkIn?: string;
  conversation?: string;
}

function showScreen(page: string, cleared: (keyof AdminRouteParams)[], params: AdminRouteParams = {}): void {
  const without = Object.fromEntries(cleared.map((name) => [name, undefined]));
  router.setParams({ ...without, ...params, page } as Parameters<typeof router.setParams>[0]);
}

/** Switches the open staff workspace to another screen. */
export const openAdminScreen = (screen: string, params?: AdminRouteParams): void =>
  showScreen(screen, ["client", "tab", "section", "pending", "checkIn", "conversation"], params);

/**
 * The same when the user chooses the screen itself: it opens in its initial state, except for the `pending` filter,
 * which stays.
 */
export const openAdminScreenAfresh = (screen: string): void =>
  showScreen(screen, ["client", "tab", "section", "settingsPage", "checkIn", "conversation"]);
