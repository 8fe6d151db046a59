import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent, useLayoutEffect, useState } from "react";
import {
  IDENTITY_QUERY_OPTIONS,
  isIdentityUnreachable,
  offlineIdentity,
} from "@/data/device/offline-session";
import { isSessionKept, rememberSessionUser } from "@/data/server/session-user";
import type { CurrentUser } from "@/domain/records";
import { unwrap } from "@/domain/replies";
import { isNobodyAtStart, useMe } from "@/hooks/me";
import { leaveEndedSession, takeOfflineIdentity } from "@/hooks/session";
import type { AuthStage } from "./auth-form";
import { entryFace } from "./entry-face";
import { goHome } from "./finish-login";
import { isSigningIn } from "./is-signing-in";

const NOBODY: CurrentUser = {};

/** What the entry shows, and the navigation home for a known user. */
export function useEntry(stage: AuthStage) {
  const client = useQueryClient();
  const isSignInRunning = isSigningIn.useValue();
  const { data, error, isPending, isFetched, refetch } = useMe(IDENTITY_QUERY_OPTIONS);
  const user = unwrap(data) ?? NOBODY;
  const isUnreachable = isIdentityUnreachable(error);
  const isRefused = Boolean(error) && !isUnreachable;
  // A sign-out refetches the user. Meanwhile the entry keeps its page.
  const [wasRequested, setWasRequested] = useState(isFetched || isNobodyAtStart());
  if (isFetched && !wasRequested) setWasRequested(true);
  const face = entryFace({
    stage,
    isSignInRunning,
    user,
    isPending,
    wasRequested,
    error,
    isKnownToDevice: isUnreachable && offlineIdentity() !== null,
    isSessionKept: isSessionKept(),
  });

  // A sign-in ends when the entry that it has left unmounts.
  useLayoutEffect(() => {
    isSigningIn.set(false);
    return () => isSigningIn.set(false);
  }, []);

  useEffect(() => {
    if (isUnreachable && !data) takeOfflineIdentity(client);
  }, [isUnreachable, data, client]);

  useEffect(() => {
    if (!isRefused || isSignInRunning) return;
    rememberSessionUser(null);
    void leaveEndedSession(client);
  }, [isRefused, isSignInRunning, client]);

  const leave = useEffectEvent(() => goHome(user));
  useEffect(() => {
    if (face === "home") leave();
  }, [face]);

  return { face, isSignInRunning, askAgain: () => refetch() };
}
