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

const SCREEN_PARAMS = ["client", "tab", "section", "pending", "checkIn", "conversation"];

/** Shows another screen of the staff workspace that is open, in its place. */
export function openAdminScreen(screen: string, params: Record<string, string> = {}): void {
  const cleared = Object.fromEntries(SCREEN_PARAMS.map((name) => [name, undefined]));
  router.setParams({ ...cleared, ...params, page: screen } as Parameters<typeof router.setParams>[0]);
}
