import { useQueryClient } from "@tanstack/react-query";
import { useRouter } from "expo-router";
import { useEffect } from "react";
import { authClient } from "@/data/server/auth-client";
import { installGlobalErrorReporting } from "@/data/server/error-reports";
import { SessionClaim } from "@/frame/SessionClaim";
import { forgetServerData } from "@/hooks/session";
import { deleteLegacyWebViewData } from "@/platform/legacy-web-view";
import { currentRoutePath } from "@/platform/route-memory";
import { subscribeToUnauthorized } from "@/platform/unauthorized";
import { BillPaymentSheetHost } from "./bills/BillPaymentSheetHost";
import { AppAutoUpdate } from "./services/AppAutoUpdate";
import { OutboxFlush } from "./services/OutboxFlush";
import { ProgramOfflineSync } from "./services/ProgramOfflineSync";
import {
  AppIconBadgeSync,
  LanguageSync,
  LocalReminderSync,
  NativePushTapHandler,
  PushBootstrap,
} from "./services/push-services";
import { installRemoteLog } from "./services/remote-log";
import { useSessionUser } from "./session-user";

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

/** What runs behind every screen, whoever is signed in. Of all this only a bill is ever seen. */
export function AppServices() {
  const client = useQueryClient();
  const router = useRouter();
  const { user, meQuery } = useSessionUser();

  useEffect(
    () =>
      subscribeToUnauthorized(async () => {
        if (currentRoutePath() === "/" || !(await nobodySignedIn()) || currentRoutePath() === "/") return;
        forgetServerData(client);
        router.replace("/");
      }),
    [client, router],
  );
  useEffect(() => installGlobalErrorReporting(), []);
  useEffect(() => installRemoteLog(), []);
  useEffect(() => {
    const timer = setTimeout(deleteLegacyWebViewData, 5000);
    return () => clearTimeout(timer);
  }, []);

  if (!user) return null;
  return (
    <>
      <SessionClaim user={user} />
      <OutboxFlush userId={user.id} />
      <PushBootstrap />
      <LanguageSync user={user} readAt={meQuery.dataUpdatedAt} />
      <AppIconBadgeSync userId={user.id} />
      <NativePushTapHandler />
      <AppAutoUpdate />
      {user.role === "client" && (
        <>
          <ProgramOfflineSync />
          <LocalReminderSync topics={user.notificationTopics} />
          <BillPaymentSheetHost />
        </>
      )}
    </>
  );
}
