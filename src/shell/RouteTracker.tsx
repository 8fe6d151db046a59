import { usePathname } from "expo-router";
import { useEffect } from "react";
import { rememberRoutePath } from "@/platform/route-memory";

/** Renders nothing; remembers the current path for error reports and logs. */
export function RouteTracker() {
  const path = usePathname();
  useEffect(() => rememberRoutePath(path), [path]);
  return null;
}
