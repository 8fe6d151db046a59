import { useIsRestoring, useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { keepInterruptedPhoto } from "@/data/device/interrupted-photo";
import { isSynthesizedIdentity } from "@/data/device/offline-session";
import { isNobodySignedIn } from "@/data/server/auth-client";
import { installGlobalErrorReporting } from "@/data/server/error-reports";
import type { CurrentUser } from "@/domain/records";
import { resetToEntry } from "@/frame/navigation";
import { SessionClaim } from "@/frame/SessionClaim";
import { leaveEndedSession } from "@/hooks/session";
import { deleteLeftFiles } from "@/platform/left-files";
import { deleteLegacyWebViewData } from "@/platform/legacy-web-view";
import { currentRoutePath } from "@/platform/route-memory";
import { deleteSharedFiles } from "@/platform/share-file";
import { subscribeToUnauthorized } from "@/platform/unauthorized";
import { BillPaymentSheetHost } from "./bills/BillPaymentSheetHost";
import { AppAutoUpdate } from "./services/AppAutoUpdate";
import { DamagedData } from "./services/DamagedData";
import { LeftMessages } from "./services/LeftMessages";
import { OutboxFlush } from "./services/OutboxFlush";
import { ProgramOfflineSync } from "./services/ProgramOfflineSync";
import {
  AppIconBadgeSync,
  LanguageSync,
  LocalReminderSync,
  NativePushTapHandler,
  NotificationTaps,
  PushBootstrap,
} from "./services/push-services";
import { installRemoteLog } from "./services/remote-log";
import { useSessionUser } from "./use-session-user";

let asking: Promise<boolean> | undefined;

/** Several refusals share one question. */
function nobodySignedIn(): Promise<boolean> {
  asking ??= isNobodySignedIn().finally(() => {
    asking = undefined;
  });
  return asking;
}

/** What runs behind every screen, whoever is signed in. Of all this only a bill is ever seen. */
export function AppServices() {
  const client = useQueryClient();
  const isRestoring = useIsRestoring();

  useEffect(
    () =>
      subscribeToUnauthorized(async () => {
        // The entry takes leave by itself.
        const isAtEntry = () => currentRoutePath() === "/";
        if (isAtEntry() || !(await nobodySignedIn()) || isAtEntry()) return;
        // Whoever signs out or deletes their account is led out by that, once all of it is done.
        if (await leaveEndedSession(client)) resetToEntry();
      }),
    [client],
  );
  useEffect(() => installGlobalErrorReporting(), []);
  useEffect(() => installRemoteLog(), []);
  useEffect(() => {
    deleteSharedFiles();
    deleteLeftFiles();
    void keepInterruptedPhoto().catch(() => undefined);
    const timer = setTimeout(deleteLegacyWebViewData, 5000);
    return () => clearTimeout(timer);
  }, []);

  return (
    <>
      <NotificationTaps />
      {/* Whoever is there before the saved copy takes it for an answer of the server. */}
      {isRestoring ? null : <SessionServices />}
    </>
  );
}

function SessionServices() {
  const { user, meQuery } = useSessionUser();
  // The saved copy's. Readings can't be counted for this, as `isFetchedAfterMount` does: a sign-out sets them to 0.
  const [savedAt] = useState(meQuery.dataUpdatedAt);
  if (!user) return null;
  const isConfirmed = meQuery.isSuccess && meQuery.dataUpdatedAt !== savedAt && !isSynthesizedIdentity(user);
  return <UserServices user={user} readAt={meQuery.dataUpdatedAt} isConfirmed={isConfirmed} />;
}

interface UserServicesProps {
  user: CurrentUser;
  readAt: number;
  /** The server has said so in this run of the app. */
  isConfirmed: boolean;
}

/** What runs only for somebody who is signed in. */
function UserServices({ user, readAt, isConfirmed }: UserServicesProps) {
  return (
    <>
      <SessionClaim user={user} isConfirmed={isConfirmed} />
      <OutboxFlush userId={user.id} />
      <LeftMessages userId={user.id} />
      <DamagedData userId={user.id} />
      <PushBootstrap />
      <LanguageSync user={user} readAt={readAt} />
      <AppIconBadgeSync userId={user.id} />
      <NativePushTapHandler userId={user.id} />
      <AppAutoUpdate />
      {user.role === "client" && (
        <>
          <ProgramOfflineSync userId={user.id} />
          <LocalReminderSync topics={user.notificationTopics} />
          <BillPaymentSheetHost />
        </>
      )}
    </>
  );
}
