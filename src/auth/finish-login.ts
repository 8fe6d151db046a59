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

/** Opens the home of a user, behind which no entry is left. */
export function goHome(user: CurrentUser): void {
  if (user.role === "client") markClientIntent();
  else clearClientIntent();
  resetToRoute(homeOf(user));
}

/** Back to the entry that lies beneath, with what was typed there, or to a new one. */
export function backToEntry(): void {
  if (router.canDismiss()) router.dismissAll();
  else replaceRoute("/");
}

/** Every sign-in and sign-up ends here: the device forgets who was there before and is the new user's. */
export async function finishLogin(client: QueryClient): Promise<CurrentUser> {
  await clearUserSessionCache(client);
  // Whoever else reads it asks first whether somebody is signed in, which the sign-in has just said.
  const reply = await users.me();
  await client.cancelQueries({ queryKey: queryKeys.me });
  client.setQueryData(queryKeys.me, reply);
  const user = unwrap(reply) ?? {};
  // What a guest has answered and allowed is none of an account that has answered everything.
  if (user.onboardingCompleted) forgetGuest();
  // Before the home opens, or its first reading would belong to nobody.
  await ensureSessionUserCache(client, user);
  return user;
}

/** On to the home of the role. Answers whether there is one; otherwise the entry says so. */
export function openHome(user: CurrentUser): boolean {
  const isHome = homeOf(user) !== "/";
  if (isHome) goHome(user);
  return isHome;
}

/** Both in one. */
export const finishLoginAtHome = async (client: QueryClient): Promise<boolean> =>
  openHome(await finishLogin(client));
