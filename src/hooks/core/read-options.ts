import type { Query, QueryKey, UseQueryOptions } from "@tanstack/react-query";

/** Query options that a screen may set; they override the hook's own. */
export interface ReadOptions extends Pick<UseQueryOptions, "networkMode" | "notifyOnChangeProps"> {
  enabled?: boolean | ((query: Pick<Query, "state">) => boolean);
  staleTime?: number;
  /** The polling interval; `false` while not visible. Failed queries are retried anyway. */
  refetchInterval?: number | false;
  refetchOnMount?: boolean | "always";
  refetchOnWindowFocus?: boolean | "always";
  retry?: boolean;
}

/** A hook's query options. The result type is inferred from the query function. */
export type ReadSettings<Answer> = Partial<
  Omit<
    UseQueryOptions<NoInfer<Answer>, Error, NoInfer<Answer>, QueryKey>,
    "queryKey" | "queryFn" | "refetchInterval"
  >
> &
  Pick<ReadOptions, "refetchInterval">;
