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
import { useIsMoveRequired } from "@/hooks/storage/storage-mode";
import { OfflineStartScreen } from "@/ui/brand/OfflineStartScreen";
import { SplashView } from "@/ui/brand/SplashView";
import { useOfflineNotice, useOnlineDuties, useRoleRouting } from "./gate-duties";
import { gateScreen } from "./gate-rules";
import { HealthAutoSync } from "./HealthAutoSync";
import { CoachStorageConsentDialog, OnboardingFlow } from "./screens";

const UNKNOWN_USER: CurrentUser = {};

interface AthleteGateProps {
  children: (signOut: () => Promise<void>) => ReactNode;
}

/**
 * Guards the client's tabs: until they may open, it shows a splash, the onboarding or the move of the data to the
 * server, and it redirects staff and signed-out users. Without it the tabs would open for anyone, and after a change of
 * account while the device's data still belong to the previous one.
 */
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
  const user = unwrap(data) ?? UNKNOWN_USER;
  const isUnreachable = isFailed && isIdentityUnreachable(error);
  const isOffline = isUnreachable || isSynthesizedIdentity(user);
  const isReady = useIsDeviceReadyFor(user.id);
  const isMoveRequired = useIsMoveRequired(user);

  const needsOfflineIdentity = useRef(true);
  useEffect(() => {
    if (!isUnreachable || data || !needsOfflineIdentity.current) return;
    if (takeOfflineIdentity(client)) needsOfflineIdentity.current = false;
  }, [isUnreachable, data, client]);

  useRoleRouting({ user, isSettled: isFetched && !isPending, isFailed, isUnreachable });
  useOnlineDuties(user, isReady && !isOffline && !isFailed && isFetchedAfterMount, meQuery.dataUpdatedAt);
  useOfflineNotice(isSynthesizedIdentity(user));

  const refetchMe = () => meQuery.refetch();
  const [flowCount, setFlowCount] = useState(0);
  /**
   * If the coaching has ended meanwhile, the client also has to choose where the data are stored, on the phone or on
   * the server: restarts the flow for that.
   */
  const finishOnboarding = async () => {
    const { data: read, isSuccess } = await refetchMe();
    if (isSuccess && !unwrap(read)?.onboardingCompleted) setFlowCount(flowCount + 1);
  };
  const mustMoveToServer = user.mustMoveToServer || isMoveRequired;
  const screen = gateScreen({ user: { ...user, mustMoveToServer }, isPending, isUnreachable, isFailed });
  if (screen === "offline") return <OfflineStartScreen onRetry={refetchMe} />;
  if (screen === "splash" || !isReady || !user.id) return <SplashView />;
  if (screen === "onboarding")
    return <OnboardingFlow key={flowCount} me={user} onCompleted={finishOnboarding} />;
  if (screen === "move-data")
    return (
      <ScrollView
        className="bg-background"
        style={{ paddingTop: insets.top, paddingBottom: insets.bottom }}
        contentContainerClassName="grow justify-center p-16"
      >
        <CoachStorageConsentDialog open required onMigrated={refetchMe} />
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
