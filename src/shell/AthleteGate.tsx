import { useIsRestoring, useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useEffect, useRef, useState } from "react";
import { ScrollView } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import {
  IDENTITY_QUERY_OPTIONS,
  isIdentityUnreachable,
  isSynthesizedIdentity,
} from "@/data/device/offline-session";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { useIsDeviceReadyFor } from "@/frame/SessionClaim";
import { useSignOut } from "@/frame/use-sign-out";
import { useMe } from "@/hooks/me";
import { takeOfflineIdentity } from "@/hooks/session";
import { useIsMoveOwed } from "@/hooks/storage/storage-mode";
import { OfflineStartScreen } from "@/ui/brand/OfflineStartScreen";
import { SplashView } from "@/ui/brand/SplashView";
import { useOfflineNotice, useOnlineDuties, useRoleRouting } from "./gate-duties";
import { gateFace } from "./gate-rules";
import { HealthAutoSync } from "./HealthAutoSync";
import { CoachStorageConsentDialog, OnboardingFlow } from "./screens";

const NOBODY_KNOWN: CurrentUser = {};

interface AthleteGateProps {
  children: (signOut: () => Promise<void>) => ReactNode;
}

/** Opens the tabs for clients, online or offline, and redirects everyone else. */
export function AthleteGate(props: AthleteGateProps) {
  // Before cache hydration, `RestoredGate` would take persisted data for a server response.
  return useIsRestoring() ? <SplashView /> : <RestoredGate {...props} />;
}

function RestoredGate({ children }: AthleteGateProps) {
  const client = useQueryClient();
  const meQuery = useMe(IDENTITY_QUERY_OPTIONS);
  const { signOut, dialog } = useSignOut();
  const insets = useSafeAreaInsets();

  const { data, error, isError: isFailed, isPending, isFetched, isFetchedAfterMount } = meQuery;
  const user = unwrap(data) ?? NOBODY_KNOWN;
  const isUnreachable = isFailed && isIdentityUnreachable(error);
  const isOffline = isUnreachable || isSynthesizedIdentity(user);
  const isReady = useIsDeviceReadyFor(user.id);
  const isMoveOwed = useIsMoveOwed(user);

  const asksDevice = useRef(true);
  useEffect(() => {
    if (!isUnreachable || data || !asksDevice.current) return;
    if (takeOfflineIdentity(client)) asksDevice.current = false;
  }, [isUnreachable, data, client]);

  useRoleRouting({ user, isRead: isFetched && !isPending, isFailed, isUnreachable });
  useOnlineDuties(user, isReady && !isOffline && !isFailed && isFetchedAfterMount, meQuery.dataUpdatedAt);
  useOfflineNotice(isSynthesizedIdentity(user));

  const readAgain = () => meQuery.refetch();
  const [round, setRound] = useState(0);
  /** If coaching ended meanwhile, one question is still open: restarts the flow. */
  const finishQuestions = async () => {
    const { data: read, isSuccess } = await readAgain();
    if (isSuccess && !unwrap(read)?.onboardingCompleted) setRound(round + 1);
  };
  const mustMoveToServer = user.mustMoveToServer || isMoveOwed;
  const face = gateFace({ user: { ...user, mustMoveToServer }, isPending, isUnreachable, isFailed });
  if (face === "offline") return <OfflineStartScreen onRetry={readAgain} />;
  if (face === "splash" || !isReady || !user.id) return <SplashView />;
  if (face === "onboarding") return <OnboardingFlow key={round} me={user} onCompleted={finishQuestions} />;
  if (face === "move-data")
    return (
      <ScrollView
        className="bg-background"
        style={{ paddingTop: insets.top, paddingBottom: insets.bottom }}
        contentContainerClassName="grow justify-center p-16"
      >
        <CoachStorageConsentDialog open required onMigrated={readAgain} />
      </ScrollView>
    );
  return (
    <>
      {children(signOut)}
      <HealthAutoSync userId={user.id} />
      {dialog}
    </>
  );
}
