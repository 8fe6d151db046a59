import type { QueryClient, QueryKey, QueryState } from "@tanstack/react-query";
import { asArray, type Reply } from "@/domain/replies";
import type { Program } from "@/domain/training/records";
import { now } from "@/platform/clock";
import { queryKeys } from "../../server/query-keys";

const PROGRAMS_WARMED = 12;
const DAY_MS = 24 * 60 * 60 * 1000;

type Reading = Pick<QueryState<unknown>, "data" | "dataUpdatedAt">;

/** Whether to prefetch. Only age counts: edited data are refetched by the screens that show them. */
export function isDue({ data, dataUpdatedAt }: Reading): boolean {
  const age = now() - dataUpdatedAt;
  return data === undefined || age < 0 || age > DAY_MS;
}

interface WarmUp {
  queryClient: QueryClient;
  repository: {
    listPrograms(params: object): Promise<Reply<Program[]>>;
    getProgram(id: string): Promise<unknown>;
  };
  params: object;
  isCancelled: () => boolean;
}

/** Prefetches the first programs, so that they open at once and offline. Never rejects. */
export async function warmPrograms({ queryClient, repository, params, isCancelled }: WarmUp): Promise<void> {
  const readOnceADay = async <Answer>(queryKey: QueryKey, queryFn: () => Promise<Answer>) => {
    const known = queryClient.getQueryState<Answer>(queryKey);
    return known && !isDue(known) ? known.data : queryClient.fetchQuery({ queryKey, queryFn });
  };
  try {
    const list = await readOnceADay(queryKeys.programs(params), () => repository.listPrograms(params));
    const ids = asArray(list)
      .slice(0, PROGRAMS_WARMED)
      .flatMap(({ id }) => id ?? []);
    await Promise.allSettled(
      ids.map((id) => isCancelled() || readOnceADay(queryKeys.program(id), () => repository.getProgram(id))),
    );
  } catch {
    // Opening a program fetches it anyway.
  }
}
