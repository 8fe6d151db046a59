import { useEffect, useState } from "react";
import {
  disablePushNotifications,
  enablePushNotifications,
  getNotificationPermission,
  isPushSupported,
  pushFailureMessageKey,
  renewNotificationPermission,
  syncPushSubscriptionIfGranted,
} from "@/data/server/push";
import { useUpdateMe } from "@/hooks/account";
import { useCurrentUser } from "@/hooks/me";
import { useI18n } from "@/i18n/provider";
import { textKeyFrom } from "@/i18n/translate";
import { onAppEvent } from "@/platform/events";
import { toast } from "@/ui/notices/toast";

type Topics = Readonly<Record<string, boolean>>;

const without = (topics: Topics, id: string): Topics =>
  Object.fromEntries(Object.entries(topics).filter(([topic]) => topic !== id));

/** Which reminders and messages the person wants, and whether the phone lets the app show them. */
export function usePushTopics(open: boolean) {
  const { t } = useI18n();
  const saved: Topics = useCurrentUser()?.notificationTopics ?? {};
  const save = useUpdateMe();
  /** Topics that were switched, until the server's data include the change. */
  const [switched, setSwitched] = useState<Topics>({});
  const [permission, setPermission] = useState(getNotificationPermission);
  const [isBusy, setIsBusy] = useState(false);
  const isSupported = isPushSupported();
  const topics = { ...saved, ...switched };

  // Once the server's data include the change, their value applies: another phone may change a topic, too.
  const hasArrived = (id: string) => saved[id] === switched[id];
  if (!save.isPending && Object.keys(switched).some(hasArrived))
    setSwitched((now) => Object.fromEntries(Object.entries(now).filter(([id]) => !hasArrived(id))));

  // Checked again on each return to the app: the user may have been in the phone's settings, to which the sheet leads.
  useEffect(() => {
    if (!open || !isSupported) return;
    const updatePermission = () =>
      renewNotificationPermission().then(() => setPermission(getNotificationPermission()));
    void updatePermission();
    return onAppEvent("focus", () => void updatePermission());
  }, [open, isSupported]);

  const busyWith = async <Result>(job: () => Promise<Result>): Promise<Result> => {
    setIsBusy(true);
    try {
      return await job();
    } finally {
      setPermission(getNotificationPermission());
      setIsBusy(false);
    }
  };

  const ensurePush = async (): Promise<boolean> => {
    if (!isSupported) return false;
    if (permission === "granted") return true;
    if (permission === "denied") {
      toast.error(t("app.more.notif.blockedHint"));
      return false;
    }
    const result = await busyWith(enablePushNotifications);
    const message = pushFailureMessageKey(result);
    if (message) toast.error(t(textKeyFrom(message)));
    return result === "granted";
  };

  const isOn = (id: string): boolean => topics[id] === true && permission === "granted";

  const toggle = async (id: string): Promise<void> => {
    const wanted = !isOn(id);
    if (wanted && !(await ensurePush())) return;
    setSwitched((now) => ({ ...now, [id]: wanted }));
    try {
      await save.mutateAsync({ notificationTopics: { [id]: wanted } });
    } catch {
      setSwitched((now) => without(now, id));
      toast.error(t("app.more.notif.errorGeneric"));
      return;
    }
    if (Object.values(without(topics, id)).some((isWanted) => isWanted)) return;
    // Switching off the last topic removes the phone's registration, and switching on the first restores it.
    await busyWith<unknown>(wanted ? syncPushSubscriptionIfGranted : disablePushNotifications);
  };

  return {
    isSupported,
    isBlocked: permission === "denied",
    isLocked: isBusy || !isSupported || permission === "denied",
    isOn,
    toggle,
  };
}
