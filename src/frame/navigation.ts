import { router } from "expo-router";
import { ADMIN_HOME, CLIENT_HOME, CLIENT_TABS } from "@/data/device/role-destinations";

type Route = Parameters<typeof router.replace>[0];

const HOMES: readonly string[] = Object.values(ADMIN_HOME);
const WITHIN = ["/coach/", "/company/", "/superadmin/", ...CLIENT_TABS.map((tab) => `/${tab}`)];

/** The path of the app for a destination that somebody names; what the app doesn't know leads a client home. */
export function routeForDestination(destination: string | null | undefined): string {
  if (!destination || destination === "/") return "/";
  const isKnown = HOMES.includes(destination) || WITHIN.some((start) => destination.startsWith(start));
  return isKnown ? destination : CLIENT_HOME;
}

/** Goes to a page; the back key leads home from there. */
export const openRoute = (path: string): void => router.navigate(path as Route);

export const replaceRoute = (path: string): void => router.replace(path as Route);

/** Leaves everything that is stacked behind, so that no way leads back to it. */
export function resetToRoute(path: string): void {
  if (router.canDismiss()) router.dismissAll();
  replaceRoute(path);
}

let isEntryInFront = false;

/** The entry says so for as long as it stands in front. */
export function noteEntryInFront(): () => void {
  isEntryInFront = true;
  return () => {
    isEntryInFront = false;
  };
}

/**
 * Leads out, to the entry. The end of a session is heard in several places: opened anew for each, the entry would forget
 * what was tapped there meanwhile.
 */
export function resetToEntry(): void {
  if (!isEntryInFront || router.canDismiss()) resetToRoute("/");
}

/** What the address of a staff screen says beside its id. A screen keeps its state here, so that it outlasts a reload. */
export interface AdminRouteParams {
  /** The screen's id. */
  page?: string;
  /** Whose page, or whose chat, is open. */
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

/** Shows another screen of the staff workspace that is open, in its place. */
export const openAdminScreen = (screen: string, params?: AdminRouteParams): void =>
  showScreen(screen, ["client", "tab", "section", "pending", "checkIn", "conversation"], params);

/** The same for someone who chooses the screen itself: it opens at its beginning. What waits for a review stays chosen. */
export const openAdminScreenAfresh = (screen: string): void =>
  showScreen(screen, ["client", "tab", "section", "settingsPage", "checkIn", "conversation"]);
