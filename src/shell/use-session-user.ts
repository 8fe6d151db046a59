import { IDENTITY_QUERY_OPTIONS, isIdentityUnreachable } from "@/data/device/offline-session";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { useMe } from "@/hooks/me";

/** The signed-in user for background services. An unreachable server doesn't count as a sign-out. */
export function useSessionUser() {
  const meQuery = useMe(IDENTITY_QUERY_OPTIONS);
  const isResolved = !(meQuery.isPending && meQuery.data === undefined);
  const payload: CurrentUser = unwrap(meQuery.data) ?? {};
  const refused = meQuery.isError && !isIdentityUnreachable(meQuery.error);
  const isSignedOut = isResolved && (!payload.id || refused);
  return { user: isSignedOut ? null : payload, isResolved, isSignedOut, meQuery };
}
