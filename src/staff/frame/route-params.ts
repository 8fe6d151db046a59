import { router, useLocalSearchParams } from "expo-router";
import type { AdminRouteParams } from "@/frame/navigation";

const single = ([name, value]: [string, unknown]) => [name, typeof value === "string" ? value : undefined];

/** The URL params of the open screen. A repeated param counts as missing. */
export const useAdminRouteParams = (): AdminRouteParams =>
  Object.fromEntries(Object.entries(useLocalSearchParams()).map(single));

/** Stores state of the open screen in its URL. `undefined` removes a param, all others stay. */
export const setAdminRouteParams = (params: Omit<AdminRouteParams, "page">): void =>
  router.setParams(params as Parameters<typeof router.setParams>[0]);
