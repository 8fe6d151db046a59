import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { useEffect } from "react";
import { authClient } from "@/data/server/auth-client";
import { installGlobalErrorReporting } from "@/data/server/error-reports";
import { forgetServerData } from "@/hooks/session";
import { currentRoutePath } from "@/platform/route-memory";
import { subscribeToUnauthorized } from "@/platform/unauthorized";

let asking: Promise<boolean> | undefined;

/** Whether the service plainly says that nobody is signed in. Several refusals share one question. */
function nobodySignedIn(): Promise<boolean> {
  asking ??= authClient
    .getSession()
    .then(
      ({ data, error }) => !error && !data?.user,
      () => false,
    )
    .finally(() => {
      asking = undefined;
    });
  return asking;
}

/** What runs behind every screen. Draws nothing. */
export function AppServices() {
  const client = useQueryClient();
  const router = useRouter();

  useEffect(() => installGlobalErrorReporting(), []);

  useEffect(
    () =>
      subscribeToUnauthorized(async () => {
        if (currentRoutePath() === "/" || !(await nobodySignedIn())) return;
        forgetServerData(client);
        router.replace("/");
      }),
    [client, router],
  );

  return null;
}
