import type { UseQueryResult } from "@tanstack/react-query";
import { useQuery } from "@tanstack/react-query";
import { isNobodySignedIn } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import type { ReadOptions } from "./core/read-options";

const signedOutError = () => Object.assign(new Error("Not signed in"), { status: 401 });

/** Asks for the profile unless the service plainly says that nobody is signed in. */
export async function fetchMeWhenSignedIn(): Promise<Reply<CurrentUser>> {
  if (await isNobodySignedIn()) throw signedOutError();
  return users.me<Reply<CurrentUser>>();
}

/** The signed-in user, as every screen reads it. */
export const useMe = (options?: ReadOptions<Reply<CurrentUser>>): UseQueryResult<Reply<CurrentUser>, Error> =>
  useQuery({ queryKey: queryKeys.me, queryFn: fetchMeWhenSignedIn, ...options });

/** The record itself, or null while nobody is known. */
export const useCurrentUser = (): CurrentUser | null => unwrap(useMe().data);
