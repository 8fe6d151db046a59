import type { UseQueryResult } from "@tanstack/react-query";
import { isUnauthorizedError } from "@/data/device/failure-kinds";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { useMe } from "../me";

export type ScopeField = "userId" | "clientId";

export interface UserScope {
  userId: string | null;
  /** The user is known, also while the server can't be reached; a refused session counts as nobody. */
  userReady: boolean;
  meQuery: UseQueryResult<Reply<CurrentUser>, Error>;
}

/** The id in a reply about the current user, or null. */
export const resolveMyUserId = (reply: Reply<CurrentUser>): string | null => unwrap(reply)?.id ?? null;

// Nearly every screen uses the scope. Only a new id may re-render them, not other fields of the record.
const idAlone = (reply: Reply<CurrentUser>): Reply<CurrentUser> => {
  const id = resolveMyUserId(reply);
  return id ? { id } : null;
};

/** Who is signed in, for readings of their own data. `meQuery` holds the id alone. */
export function useClientUserScope({ enabled = true }: { enabled?: boolean } = {}): UserScope {
  const meQuery = useMe({ enabled, select: idAlone });
  const userId = resolveMyUserId(meQuery.data);
  return { userId, userReady: userId !== null && !isUnauthorizedError(meQuery.error), meQuery };
}

type Scoped<Params> = (Params & Partial<Record<ScopeField, string>>) | null;

/** The parameters with the signed-in user's id; a caller may name another user, whose id then stays. */
const scopedBy =
  (field: ScopeField) =>
  <Params extends object>(params: Params | null | undefined, userId: string | null): Scoped<Params> => {
    if (!userId) return params ?? null;
    const named = (params as Partial<Record<ScopeField, string>> | null | undefined)?.[field];
    return named ? (params as Params) : ({ ...params, [field]: userId } as Params);
  };

export const scopeUserIdParams = scopedBy("userId");
export const scopeClientIdParams = scopedBy("clientId");
