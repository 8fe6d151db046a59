import type { Query, QueryKey, UseQueryOptions } from "@tanstack/react-query";

/** What a screen may say about a reading; it wins over the hook's own settings. */
export interface ReadOptions extends Pick<UseQueryOptions, "networkMode" | "notifyOnChangeProps"> {
  enabled?: boolean | ((query: Pick<Query, "state">) => boolean);
  staleTime?: number;
  /** How often it is repeated; `false` while nobody looks at it. What has failed is asked for again by itself. */
  refetchInterval?: number | false;
  refetchOnMount?: boolean | "always";
  refetchOnWindowFocus?: boolean | "always";
  retry?: boolean;
}

/** The settings of a hook's reading. The type of its answer comes from what it reads. */
export type ReadSettings<Answer> = Partial<
  Omit<
    UseQueryOptions<NoInfer<Answer>, Error, NoInfer<Answer>, QueryKey>,
    "queryKey" | "queryFn" | "refetchInterval"
  >
> &
  Pick<ReadOptions, "refetchInterval">;
