import {
  type Query,
  type QueryFunctionContext,
  type QueryKey,
  type UseQueryResult,
  useQuery,
} from "@tanstack/react-query";
import { type RefObject, useContext } from "react";
import { hasValue } from "@/domain/values";
import { refetchAfterRefusal } from "@/sync/cache/refetch-on-refusal";
import { PageInFront, pollInterval, retryInterval } from "./failed-queries";
import type { ReadOptions, ReadSettings } from "./read-options";
import { type ScopeField, scopeClientIdParams, scopeUserIdParams, useClientUserScope } from "./user-scope";

interface Needs {
  /** The query is disabled until all of these are given. */
  needs?: readonly unknown[];
}

/**
 * Retries failed queries, polled ones before their next interval. On a page behind another, the retry waits until the
 * page is in front again.
 */
function paced<Settings extends Pick<ReadOptions, "refetchInterval">>(
  { refetchInterval: every, ...settings }: Settings,
  page: RefObject<boolean> | null,
) {
  if (every === undefined && !page) return settings;
  const soon = every === undefined ? retryInterval : pollInterval(every);
  const refetchInterval = (query: Query) => (page?.current === false ? (every ?? false) : soon(query));
  return { ...settings, refetchInterval };
}

/** A refusal may mean that the person on the page has left: the page learns of that before it gets the error. */
const reading =
  <Answer>(read: (context: QueryFunctionContext) => Promise<Answer>) =>
  async (context: QueryFunctionContext): Promise<Answer> => {
    try {
      return await read(context);
    } catch (error) {
      await refetchAfterRefusal(context.client, error, context.queryKey);
      throw error;
    }
  };

const allGiven = (needs: readonly unknown[] = []) => needs.every(hasValue);

/**
 * Reads something through the query cache:
 *
 *     export const useCoachSessions = (params?: SessionParams, options?: ReadOptions) =>
 *       useRead(queryKeys.sessionsList(params), () => sessions.list(params), options);
 */
export function useRead<Answer>(
  queryKey: QueryKey,
  read: (context: QueryFunctionContext) => Promise<Answer>,
  { needs, enabled, ...options }: ReadSettings<Answer> & Needs = {},
): UseQueryResult<Answer, Error> {
  return useQuery<Answer, Error, Answer, QueryKey>({
    queryKey,
    queryFn: reading(read),
    enabled: enabled ?? allGiven(needs),
    ...paced(options, useContext(PageInFront)),
  });
}

interface OwnReading {
  /** The field of the parameters that names the user; "userId" if not said. */
  field?: ScopeField;
  /** The server knows the user by itself; only the key names them. */
  keyOnly?: boolean;
}

/**
 * Reads data of the signed-in user. It waits until the user is known and adds their id to key and request, so that
 * the cache never mixes two users:
 *
 *     export const useSupplementLogs = (params?: DayParams, options?: ReadOptions) =>
 *       useOwnRead(queryKeys.supplementLogs, nutrition.supplementLogs, params, options);
 */
export function useOwnRead<Answer, Params extends object = object>(
  keyOf: (params: (Params & Partial<Record<ScopeField, string>>) | null) => QueryKey,
  read: (params: Params) => Promise<Answer>,
  params?: Params | null,
  {
    field = "userId",
    keyOnly,
    enabled = true,
    needs,
    ...options
  }: ReadSettings<Answer> & Needs & OwnReading = {},
): UseQueryResult<Answer, Error> {
  const { userId, userReady } = useClientUserScope({ enabled: enabled !== false });
  const isReady = enabled !== false && userReady && allGiven(needs);
  const scoped = (field === "clientId" ? scopeClientIdParams : scopeUserIdParams)(params, userId);
  return useQuery<Answer, Error, Answer, QueryKey>({
    ...paced(options, useContext(PageInFront)),
    queryKey: keyOf(scoped),
    queryFn: reading(() => read((keyOnly ? (params ?? {}) : (scoped ?? {})) as Params)),
    enabled: isReady && typeof enabled === "function" ? enabled : isReady,
  });
}
