import { router, useLocalSearchParams } from "expo-router";
import type { AdminRouteParams } from "@/frame/navigation";

const single = ([name, value]: [string, unknown]) => [name, typeof value === "string" ? value : undefined];

/** What the address says about the open screen. A value that is given more than once counts as none. */
export const useAdminRouteParams = (): AdminRouteParams =>
  Object.fromEntries(Object.entries(useLocalSearchParams()).map(single));

/** Keeps some state of the open screen in its address. `undefined` takes a value away, all others stay. */
export const setAdminRouteParams = (params: Omit<AdminRouteParams, "page">): void =>
  router.setParams(params as Parameters<typeof router.setParams>[0]);
