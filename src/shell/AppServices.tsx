import { useIsRestoring, useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import { forgetTakenPictures, keepInterruptedPhoto } from "@/data/device/interrupted-photo";
import { isSynthesizedIdentity } from "@/data/device/offline-session";
import { isNobodySignedIn } from "@/data/server/auth-client";
import { installGlobalErrorReporting } from "@/data/server/error-reports";
import { subscribeToUnauthorized } from "@/data/server/unauthorized";
import type { CurrentUser } from "@/domain/records";
import { resetToEntry } from "@/frame/navigation";
import { SessionClaim } from "@/frame/SessionClaim";
import { leaveEndedSession } from "@/hooks/session";
import { deleteLeftFiles } from "@/platform/files/left-files";
import { deleteLegacyWebViewData } from "@/platform/files/legacy-web-view";
import { currentRoutePath } from "@/platform/route-memory";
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

/** Several refused requests share one check. */
function nobodySignedIn(): Promise<boolean> {
  asking ??= isNobodySignedIn().finally(() => {
    asking = undefined;
  });
  return asking;
}

/** Background services for every screen, whoever is signed in. Only `BillPaymentSheetHost` renders anything. */
export function AppServices() {
  const client = useQueryClient();
  const isRestoring = useIsRestoring();

  useEffect(
    () =>
      subscribeToUnauthorized(async () => {
        // The entry screen handles a refusal itself.
        const isAtEntry = () => currentRoutePath() === "/";
        if (isAtEntry() || !(await nobodySignedIn()) || isAtEntry()) return;
        // False during a sign-out or the deletion of an account: these open the entry themselves when they are done.
        if (await leaveEndedSession(client)) resetToEntry();
      }),
    [client],
  );
  useEffect(() => installGlobalErrorReporting(), []);
  useEffect(() => installRemoteLog(), []);
  useEffect(() => {
    deleteLeftFiles();
    void keepInterruptedPhoto()
      .then(forgetTakenPictures)
      .catch(() => undefined);
    const timer = setTimeout(deleteLegacyWebViewData, 5000);
    return () => clearTimeout(timer);
  }, []);

  return (
    <>
      <NotificationTaps />
      {/* Before cache hydration they would take persisted data for a server response. */}
      {isRestoring ? null : <SessionServices />}
    </>
  );
}

function SessionServices() {
  const { user, meQuery } = useSessionUser();
  // The time of the persisted data. `isFetchedAfterMount` is no help: it counts fetches, and a sign-out resets the
  // count.
  const [savedAt] = useState(meQuery.dataUpdatedAt);
  if (!user) return null;
  const isConfirmed = meQuery.isSuccess && meQuery.dataUpdatedAt !== savedAt && !isSynthesizedIdentity(user);
  return <UserServices user={user} readAt={meQuery.dataUpdatedAt} isConfirmed={isConfirmed} />;
}

interface UserServicesProps {
  user: CurrentUser;
  readAt: number;
  /** The server has returned the user in this run of the app. */
  isConfirmed: boolean;
}

/** Background services that need a signed-in user. */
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
