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
import { arrival } from "./arrival";
import type { AuthStage } from "./auth-form";
import { entryFace } from "./entry-face";
import { goHome } from "./finish-login";

const NOBODY: CurrentUser = {};

/** Who stands at the entry, and the way home for whoever is known. */
export function useEntry(stage: AuthStage) {
  const client = useQueryClient();
  const isArriving = arrival.useValue();
  const { data, error, isPending, isFetched, refetch } = useMe(IDENTITY_QUERY_OPTIONS);
  const user = unwrap(data) ?? NOBODY;
  const isUnreachable = isIdentityUnreachable(error);
  const isRefused = Boolean(error) && !isUnreachable;
  // Taking leave of somebody makes it be read anew; the page that stands here stays meanwhile.
  const [isAsked, setIsAsked] = useState(isFetched || isNobodyAtStart());
  if (isFetched && !isAsked) setIsAsked(true);
  const face = entryFace({
    stage,
    isArriving,
    user,
    isPending,
    isAsked,
    error,
    isKnownToDevice: isUnreachable && offlineIdentity() !== null,
    isSessionKept: isSessionKept(),
  });

  // An arrival ends with the entry that it left.
  useLayoutEffect(() => {
    arrival.set(false);
    return () => arrival.set(false);
  }, []);

  useEffect(() => {
    if (isUnreachable && !data) takeOfflineIdentity(client);
  }, [isUnreachable, data, client]);

  useEffect(() => {
    if (!isRefused || isArriving) return;
    rememberSessionUser(null);
    void leaveEndedSession(client);
  }, [isRefused, isArriving, client]);

  const leave = useEffectEvent(() => goHome(user));
  useEffect(() => {
    if (face === "home") leave();
  }, [face]);

  return { face, isArriving, askAgain: () => refetch() };
}
