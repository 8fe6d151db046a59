import type { QueryClient } from "@tanstack/react-query";
import { router } from "expo-router";
import { clearClientIntent, markClientIntent } from "@/data/device/client-intent";
import { forgetGuest } from "@/data/device/guest-permissions";
import { getPostAuthDestination } from "@/data/device/role-destinations";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { replaceRoute, resetToRoute, routeForDestination } from "@/frame/navigation";
import { clearUserSessionCache, ensureSessionUserCache } from "@/hooks/session";

const homeOf = (user: CurrentUser): string => routeForDestination(getPostAuthDestination(user));

/** Opens the user's home, and removes the entry from the navigation stack. */
export function goHome(user: CurrentUser): void {
  if (user.role === "client") markClientIntent();
  else clearClientIntent();
  resetToRoute(homeOf(user));
}

/** Returns to the entry beneath, with its input, or else to a new one. */
export function backToEntry(): void {
  if (router.canDismiss()) router.dismissAll();
  else replaceRoute("/");
}

/**
 * The last step of every sign-in and registration: removes cached server data, and makes the new user the device's
 * owner. Data that only this device has stay under their account.
 */
export async function finishLogin(client: QueryClient): Promise<CurrentUser> {
  await clearUserSessionCache(client);
  // Fetched directly: `useMe` would first ask whether anybody is signed in, which is certain here.
  const reply = await users.me();
  await client.cancelQueries({ queryKey: queryKeys.me });
  client.setQueryData(queryKeys.me, reply);
  const user = unwrap(reply) ?? {};
  // Answers and permissions given as a guest don't belong to an account that has completed the onboarding.
  if (user.onboardingCompleted) forgetGuest();
  // Before the home opens, or its first queries would have no owner.
  await ensureSessionUserCache(client, user);
  return user;
}

/** Opens the home for the user's role. Returns whether there is one; otherwise the entry says so. */
export function openHome(user: CurrentUser): boolean {
  const isHome = homeOf(user) !== "/";
  if (isHome) goHome(user);
  return isHome;
}

/** `finishLogin` and `openHome` in one. */
export const finishLoginAtHome = async (client: QueryClient): Promise<boolean> =>
  openHome(await finishLogin(client));
