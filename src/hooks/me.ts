import type { UseQueryResult } from "@tanstack/react-query";
import { useQuery } from "@tanstack/react-query";
import { readServerUser } from "@/data/device/user-storage-mode";
import { isNobodySignedIn } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { readSessionUser } from "@/data/server/session-user";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { now } from "@/platform/clock";
import type { ReadSettings } from "./core/read-options";

const signedOutError = () => Object.assign(new Error("Not signed in"), { status: 401 });

/** Fetches the profile, unless the service plainly says that nobody is signed in. */
export async function fetchMeWhenSignedIn(): Promise<Reply<CurrentUser>> {
  if (await isNobodySignedIn()) throw signedOutError();
  return readServerUser(() => users.me());
}

let atStart: { answer: Promise<Reply<CurrentUser>>; asker: string | null; until: number } | null = null;
let hasFailedAtStart = false;

/** Prefetches the profile while fonts and the persisted cache are loading. The first `readMe` uses the response. */
export function prefetchMe(): void {
  const answer = fetchMeWhenSignedIn();
  answer.catch(() => {
    hasFailedAtStart = true;
  });
  atStart = { answer, asker: readSessionUser(), until: now() + 10_000 };
}

/**
 * Whether that prefetch has failed before the first render, as it does when signed out: then the sign-in screen can
 * show at once.
 */
export const isNobodyAtStart = (): boolean => hasFailedAtStart;

function readMe(): Promise<Reply<CurrentUser>> {
  const first = atStart;
  atStart = null;
  const holds = first && first.asker === readSessionUser() && now() < first.until;
  return holds ? first.answer : fetchMeWhenSignedIn();
}

/** The signed-in user, as every screen reads it. */
export const useMe = (
  options?: ReadSettings<Reply<CurrentUser>>,
): UseQueryResult<Reply<CurrentUser>, Error> =>
  useQuery({ queryKey: queryKeys.me, queryFn: readMe, ...options });

/** The record itself, or null while nobody is known. */
export const useCurrentUser = (): CurrentUser | null => unwrap(useMe().data);
