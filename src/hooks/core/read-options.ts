import type { QueryKey, UseQueryOptions } from "@tanstack/react-query";

/** What a screen may say about a reading; it wins over the hook's own settings. */
export type ReadOptions<Answer = unknown> = Partial<
  Omit<UseQueryOptions<Answer, Error, Answer, QueryKey>, "queryKey" | "queryFn">
>;
