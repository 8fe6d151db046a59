import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useEffectEvent } from "react";
import { clearClientIntent, markClientIntent } from "@/data/device/client-intent";
import {
  daysUntilOfflineSessionExpiry,
  isDailyOfflineNoticeDue,
  markDailyOfflineNoticeShown,
  rememberOfflineSession,
} from "@/data/device/offline-session";
import { sendPendingPrivacyAcceptance } from "@/data/device/privacy-acceptance";
import { pullServerProgramsOnce } from "@/data/device/programs/pull";
import { getPostAuthDestination } from "@/data/device/role-destinations";
import { users } from "@/data/server/endpoints/users";
import type { CurrentUser } from "@/domain/records";
import { replaceRoute, routeForDestination } from "@/frame/navigation";
import { useLeaveWhenRefused } from "@/frame/use-leave-when-refused";
import { useI18n } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";

interface IdentityQuery {
  user: CurrentUser;
  /** A fetch has settled, with data or an error, and none is loading from scratch. */
  isSettled: boolean;
  isFailed: boolean;
  isUnreachable: boolean;
}

/** Redirects staff to the start page of their role, and users without a session to the entry. */
export function useRoleRouting({ user, isSettled, isFailed, isUnreachable }: IdentityQuery): void {
  const { role, isCompanyOwner } = user;
  const isAnswered = isSettled && !isUnreachable;
  const isRefused = isAnswered && isFailed;

  useEffect(() => {
    if (!isAnswered || isRefused) return;
    if (role === "client") return markClientIntent();
    clearClientIntent();
    replaceRoute(role ? routeForDestination(getPostAuthDestination({ role, isCompanyOwner })) : "/");
  }, [isAnswered, isRefused, role, isCompanyOwner]);

  useLeaveWhenRefused(isRefused);
}

/** Effects for a client whom the server has confirmed. */
export function useOnlineDuties(user: CurrentUser, isConfirmed: boolean, answeredAt: number): void {
  const client = useQueryClient();
  const { id, role, name, dataStorageMode, privacyPolicyAcceptedAt } = user;
  const onboardingCompleted = Boolean(user.onboardingCompleted);
  const hasCoach = Boolean(user.hasCoach);

  useEffect(() => {
    if (!id || !isConfirmed || privacyPolicyAcceptedAt) return;
    void sendPendingPrivacyAcceptance((version) => users.acceptPrivacyPolicy(version));
  }, [id, isConfirmed, privacyPolicyAcceptedAt]);

  useEffect(() => {
    if (!id || !isConfirmed) return;
    const confirmed = { userId: id, role, name, dataStorageMode, onboardingCompleted, hasCoach };
    rememberOfflineSession({ ...confirmed, cachedAt: answeredAt });
  }, [id, isConfirmed, answeredAt, role, name, dataStorageMode, onboardingCompleted, hasCoach]);

  useEffect(() => {
    if (!id || !isConfirmed || dataStorageMode !== "local") return;
    let isCurrent = true;
    pullServerProgramsOnce(id)
      .then((pulled) => {
        if (!isCurrent || !pulled || pulled.program + pulled.routine === 0) return;
        void client.invalidateQueries({ queryKey: ["programs"] });
        void client.invalidateQueries({ queryKey: ["routines"] });
      })
      .catch(() => undefined);
    return () => {
      isCurrent = false;
    };
  }, [id, isConfirmed, dataStorageMode, client]);
}

/** Shows once a day how many days the offline session still lasts. */
export function useOfflineNotice(isOfflineIdentity: boolean): void {
  const { t } = useI18n();
  const showNotice = useEffectEvent(() => {
    if (!isDailyOfflineNoticeDue()) return;
    const count = daysUntilOfflineSessionExpiry();
    markDailyOfflineNoticeShown();
    toast(count > 0 ? t("offline.daysLeft", { count }) : t("offline.lastDay"));
  });
  useEffect(() => {
    if (isOfflineIdentity) showNotice();
  }, [isOfflineIdentity]);
}
