import type { QueryClient } from "@tanstack/react-query";
import type { Program } from "@/domain/records";
import { asArray, type Reply } from "@/domain/replies";
import { queryKeys } from "../../server/query-keys";

const PROGRAMS_WARMED = 12;
const FRESH_MS = 24 * 60 * 60 * 1000;

interface WarmUp {
  queryClient: QueryClient;
  repository: {
    listPrograms(params: object): Promise<Reply<Program[]>>;
    getProgram(id: string): Promise<unknown>;
  };
  params: object;
  isCancelled: () => boolean;
}

/** Reads the first programs ahead, so that they open at once and without a connection. Never fails. */
export async function warmPrograms({ queryClient, repository, params, isCancelled }: WarmUp): Promise<void> {
  try {
    const list = await queryClient.fetchQuery({
      queryKey: queryKeys.programs(params),
      queryFn: () => repository.listPrograms(params),
      staleTime: FRESH_MS,
    });
    const ids = asArray(list)
      .slice(0, PROGRAMS_WARMED)
      .flatMap(({ id }) => id ?? []);
    await Promise.all(
      ids.map(async (id) => {
        if (isCancelled()) return;
        await queryClient.prefetchQuery({
          queryKey: queryKeys.program(id),
          queryFn: () => repository.getProgram(id),
          staleTime: FRESH_MS,
        });
      }),
    );
  } catch {
    // Whoever opens a program reads it then.
  }
}
