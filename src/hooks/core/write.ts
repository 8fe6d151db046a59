import { type QueryClient, type UseMutationResult, useMutation, useQueryClient } from "@tanstack/react-query";
import { failureCode, isLostConnection } from "@/data/device/failure-kinds";
import { failureText } from "@/data/device/failure-text";
import { translateOutsideReact } from "@/i18n/locale";
import type { TextKey } from "@/i18n/translate";
import type { KeyPattern } from "@/sync/cache/key-match";
import { type CacheEditor, changesOn } from "@/sync/cache/optimistic-updates";
import { refetchAfterRefusal } from "@/sync/cache/refetch-on-refusal";
import { refresh, untilRefetched } from "@/sync/cache/refresh";
import { isQueued } from "@/sync/queued-write-result";
import { createOnce, type Dedupe } from "./dedupe";

interface Write<Input, Answer> {
  write: (input: Input, client: QueryClient) => Promise<Answer>;
  /** Queries to invalidate after success. */
  refresh?: readonly KeyPattern[] | ((input: Input, answer: Answer) => readonly KeyPattern[]);
  /** Queries to invalidate after a failure, too. */
  settled?: readonly KeyPattern[] | ((input: Input) => readonly KeyPattern[]);
  /** Resolves only when these queries have been refetched, or have failed. */
  awaitsRefetch?: boolean | ((answer: Answer) => boolean);
  /** The server copies its own data: writes in flight have to arrive before. */
  copies?: boolean;
  /** For new records: makes a retry idempotent, by returning the one whose response got lost. */
  dedupe?: Dedupe<Input>;
  /** More to do with the response, before anything is refetched. */
  done?: (client: QueryClient, answer: Answer, input: Input) => void | Promise<void>;
}

interface OptimisticWrite<Input, Answer> extends Write<Input, Answer> {
  /** The optimistic update; a refusal rolls back this change and no other. */
  patch: (cache: CacheEditor, input: Input) => void;
  /** Replaces the optimistic row by the server's. */
  saved?: (cache: CacheEditor, answer: Answer, input: Input) => void;
  /** The update adds and removes nothing, so data fetched during the write can be shown beneath it. */
  onlySetsFields?: boolean;
}

/** What a screen may add to a write. */
export interface WriteOptions<Input = unknown, Answer = unknown> {
  onSuccess?: (answer: Answer, input: Input) => void;
  onError?: (error: Error, input: Input) => void;
  onSettled?: () => void;
  /** Shows a failure in the shared notice: the server's own words, else this text. */
  tellFailure?: TextKey | true;
}

export type WriteResult<Input, Answer> = UseMutationResult<Answer, Error, Input>;

function withPlainWords(error: unknown): unknown {
  if (!isLostConnection(error)) return error;
  return Object.assign(new Error(translateOutsideReact("findCoach.offline"), { cause: error }), {
    code: failureCode(error) ?? "OFFLINE",
  });
}

/** Writes in flight, including those that wait for an earlier write to the same record. */
const underWay = new WeakMap<QueryClient, Set<Promise<unknown>>>();

async function noted<Answer>(client: QueryClient, write: Promise<Answer>): Promise<Answer> {
  const writes = underWay.get(client) ?? new Set();
  underWay.set(client, writes.add(write));
  try {
    return await write;
  } finally {
    writes.delete(write);
  }
}

/** Resolves when all writes now in flight have settled. */
export const writesEnded = (client: QueryClient) => Promise.allSettled(underWay.get(client) ?? []);

const once =
  <Input, Answer>({ write, dedupe }: Write<Input, Answer>): Write<Input, Answer>["write"] =>
  (input, client) =>
    dedupe ? createOnce(client, dedupe, input, () => write(input, client)) : write(input, client);

function useSending<Input, Answer>(
  { write, refresh: after, settled, awaitsRefetch, copies, done }: Write<Input, Answer>,
  { tellFailure, ...options }: WriteOptions<Input, Answer> = {},
): WriteResult<Input, Answer> {
  const client = useQueryClient();
  return useMutation<Answer, Error, Input>({
    // Fails offline instead of waiting silently, which would look like a dead button.
    networkMode: "always",
    retry: false,
    meta: { tellFailure },
    mutationFn: async (input) => {
      const always = typeof settled === "function" ? settled(input) : settled;
      try {
        if (copies) await writesEnded(client);
        const sending = write(input, client);
        // Writes that invalidate nothing, like a search or a long backup, change nothing to copy.
        const answer = await (after || always ? noted(client, sending) : sending);
        await done?.(client, answer, input);
        const patterns = typeof after === "function" ? after(input, answer) : after;
        // A queued write hasn't changed anything on the server yet.
        const stale = [...(always ?? []), ...((!isQueued(answer) && patterns) || [])];
        void refresh(client, stale);
        const isAwaited = typeof awaitsRefetch === "function" ? awaitsRefetch(answer) : awaitsRefetch;
        if (isAwaited) await untilRefetched(client, stale);
        return answer;
      } catch (error) {
        if (always) void refresh(client, always);
        void refetchAfterRefusal(client, error);
        throw withPlainWords(error);
      }
    },
    onSuccess: options.onSuccess,
    onError: options.onError,
    onSettled: options.onSettled,
  });
}

/**
 * Sends a change at once, whatever the network says; without a connection it fails with a message. A change that may
 * wait for a connection goes through `mutateWithOutbox` (`day/measurements.ts` shows both ends of it).
 *
 *     export const useDeleteSupplementTemplate = (options?: WriteOptions<string>) =>
 *       useWrite(
 *         { write: (id: string) => plans.deleteSupplementTemplate(id), settled: TEMPLATES, awaitsRefetch: true },
 *         options,
 *       );
 */
export const useWrite = <Input = void, Answer = unknown>(
  write: Write<Input, Answer>,
  options?: WriteOptions<Input, Answer>,
): WriteResult<Input, Answer> => useSending({ ...write, write: once(write) }, options);

/**
 * The same with an optimistic update:
 *
 *     export const useDeleteMealFood = (options?: WriteOptions) =>
 *       useOptimisticWrite({
 *         patch: (cache, id: string) => cache.update(["plans", "active"], inList(withoutFood(id))),
 *         write: (id) => plans.deleteMealFood(id),
 *         refresh: REFRESH.plans,
 *       }, options);
 */
export const useOptimisticWrite = <Input = void, Answer = unknown>(
  { patch, saved, onlySetsFields, ...write }: OptimisticWrite<Input, Answer>,
  options?: WriteOptions<Input, Answer>,
): WriteResult<Input, Answer> =>
  useSending(
    {
      ...write,
      write: (input, client) =>
        noted(
          client,
          changesOn(client).during(
            (cache) => patch(cache, input),
            () => once(write)(input, client),
            saved && ((cache, answer) => saved(cache, answer, input)),
            { waiting: onlySetsFields },
          ),
        ),
    },
    options,
  );

/** What the shared notice says about a failed write: null when its screen takes care of that itself. */
export function failureToTell(error: unknown, meta: Record<string, unknown> | undefined): string | null {
  const tell = meta?.tellFailure as WriteOptions["tellFailure"];
  if (!tell) return null;
  const fallback = translateOutsideReact(tell === true ? "common.error" : tell);
  return failureText(error, fallback);
}
