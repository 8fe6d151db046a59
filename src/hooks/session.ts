import { notifyManager, type Query, type QueryClient } from "@tanstack/react-query";
import { clearClientIntent } from "@/data/device/client-intent";
import { isDataHolder } from "@/data/device/data-origin";
import { getLocalDataOwner, writeLocalDataOwner } from "@/data/device/data-owner";
import { forgetGuest } from "@/data/device/guest-permissions";
import { forgetTakenPictures } from "@/data/device/interrupted-photo";
import {
  didAccountSwitch,
  forgetSessionUserId,
  readLastSessionUserId,
  rememberSessionUserId,
} from "@/data/device/last-user";
import { clearMediaCache } from "@/data/device/media-cache";
import { clearPlanOfflineCache } from "@/data/device/offline-plans";
import {
  clearOfflineSession,
  OFFLINE_IDENTITY_REFUSALS,
  type OfflineIdentity,
  resolveOfflineIdentity,
} from "@/data/device/offline-session";
import { forgetArrived, outboxCount, publishOutboxCount } from "@/data/device/outbox";
import { claimUnownedPendingPhotos } from "@/data/device/pending-photos";
import { bindPendingPrivacyAcceptance } from "@/data/device/privacy-acceptance";
import { forgetProgramMirrorOf, hasUnsyncedProgramChanges } from "@/data/device/programs/mirror";
import { forgetPulledServerPrograms } from "@/data/device/programs/pull";
import { clearCollectionsOf, setLocalDataOwner } from "@/data/device/records";
import { isLocalStorageMode, LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "@/data/device/storage-mode";
import { readStorageMove } from "@/data/device/storage-move";
import { followStorageMode } from "@/data/device/user-storage-mode";
import { serially } from "@/data/serially";
import { signOutOfService } from "@/data/server/auth-client";
import { reportError } from "@/data/server/error-reports";
import { signOutOfNativeProviders } from "@/data/server/native-sign-in";
import { endPushRegistration, giveUpPushToken, setAppIconBadgeCount } from "@/data/server/push";
import { queryKeys } from "@/data/server/query-keys";
import { createQueryIdbPersister } from "@/data/server/query-persister";
import type { CurrentUser } from "@/domain/records";
import { type Reply, unwrap } from "@/domain/replies";
import { translateOutsideReact } from "@/i18n/locale";
import { deleteSharedFiles } from "@/platform/files/share-file";
import { notice } from "@/platform/notice";
import { cancelReminders, clearShownNotifications } from "@/platform/reminders";
import { changesOn } from "@/sync/cache/optimistic-updates";
import { hideWaitingEntries, showWaitingEntries } from "@/sync/sending/sender";
import { dropFailedDrafts } from "./nutrition/template-drafts";
import { restControls } from "./training/rest-timer";

const idOf = (user: CurrentUser | null | undefined): string | null => (user?.id ? String(user.id) : null);

const cachedUser = (client: QueryClient): CurrentUser | null =>
  unwrap(client.getQueryData<Reply<CurrentUser>>(queryKeys.me));

/** A mutex for signing in and out, or the phone could end up with an account that has left. */
const inTurn = <Result>(job: () => Promise<Result>): Promise<Result> => serially("session", job);

/**
 * Clears the query cache except for `but`. Queries on screen are reset: if removed, they would go on showing the former
 * user, and never the next. Nobody is signed in now, so only `me` is refetched.
 */
function forgetServerData(client: QueryClient, but?: Query): void {
  const isShown = (query: Query) => query.getObserversCount() > 0;
  changesOn(client).forget();
  client.getMutationCache().clear();
  client.removeQueries({ predicate: (query) => query !== but && !isShown(query) });
  notifyManager.batch(() => {
    for (const query of client.getQueryCache().getAll()) if (query !== but) query.reset();
  });
  if (!but) void client.refetchQueries({ queryKey: queryKeys.me, exact: true, type: "active" });
}

/** Fetches the queries on screen that a sign-out has left empty. */
export const fetchEmptyQueries = (client: QueryClient): Promise<void> =>
  client.refetchQueries({
    type: "active",
    predicate: ({ state }) => state.status === "pending" && state.fetchStatus === "idle",
  });

/** Waits for all steps. Errors are reported, not thrown. */
async function settleAll(steps: Promise<unknown>[]): Promise<void> {
  for (const step of await Promise.allSettled(steps))
    if (step.status === "rejected") reportError(step.reason);
}

/**
 * Deletes the mirror of the server's programs. It stays if it has unsynced edits, if a move was interrupted, and in
 * device-only mode, where the programs are only here.
 */
async function clearProgramMirror(owner: string | null): Promise<void> {
  if (!owner || isLocalStorageMode() || hasUnsyncedProgramChanges() || readStorageMove(owner)) return;
  forgetProgramMirrorOf(owner);
  forgetPulledServerPrograms(owner);
  await clearCollectionsOf(owner, ["program", "routine"]);
}

async function wipe(client: QueryClient, but?: Query): Promise<void> {
  const programs = clearProgramMirror(getLocalDataOwner());
  // From here on, jobs in flight find no owner to write for.
  writeLocalDataOwner(null);
  forgetSessionUserId();
  clearOfflineSession();
  restControls.end();
  publishOutboxCount(0);
  hideWaitingEntries();
  dropFailedDrafts();
  forgetServerData(client, but);
  await settleAll([
    programs,
    (async () => createQueryIdbPersister().removeClient())(),
    forgetArrived(),
    clearPlanOfflineCache(),
    clearMediaCache(),
  ]);
}

/** Removes traces of the account outside its data: notices, notifications, the icon's badge, and copies of files. */
async function clearTraces(): Promise<void> {
  notice.clear();
  giveUpPushToken();
  deleteSharedFiles();
  forgetTakenPictures();
  await settleAll([cancelReminders("korvane-reminder-"), clearShownNotifications(), setAppIconBadgeCount(0)]);
}

async function clearSession(client: QueryClient): Promise<void> {
  await wipe(client);
  await clearTraces();
}

/**
 * Removes cached server data, at every sign-out and before every sign-in. Data that only this device has stay under
 * their account, like queued writes, photos, and the records of device-only mode.
 */
export const clearUserSessionCache = (client: QueryClient): Promise<void> =>
  inTurn(() => clearSession(client));

const LONG_ENOUGH_TO_READ_MS = 8000;
/** During a sign-out the user isn't told that the session has ended. */
let isSigningOut = false;

/**
 * For when the service has plainly said that nobody is signed in: clears the device as at a sign-out, and tells the
 * user why they have to sign in again. False while they are signing out themselves.
 */
export const leaveEndedSession = (client: QueryClient): Promise<boolean> =>
  inTurn(async () => {
    if (readLastSessionUserId() === null) return !isSigningOut;
    clearClientIntent();
    forgetGuest();
    await clearSession(client);
    if (isSigningOut) return false;
    notice.info(translateOutsideReact("app.auth.sessionEnded"), { duration: LONG_ENOUGH_TO_READ_MS });
    return true;
  });

/**
 * Makes the signed-in user, whatever their role, the owner of the device's data. If another account was here, its
 * cached server data are removed first. Returns whether the owner has changed: then everything read from the device's
 * records has to be refetched.
 */
export const ensureSessionUserCache = (
  client: QueryClient,
  user: CurrentUser | null | undefined,
): Promise<boolean> =>
  inTurn(async () => {
    const userId = idOf(user);
    if (!user || !userId) return false;
    const cached = cachedUser(client);
    const cachedId = idOf(cached);
    if (didAccountSwitch(readLastSessionUserId(), cachedId, userId)) {
      const me = client.getQueryCache().find({ queryKey: queryKeys.me });
      await wipe(client, cachedId === userId ? me : undefined);
    }
    rememberSessionUserId(userId);
    const ownerChanged = getLocalDataOwner() !== userId;
    writeLocalDataOwner(userId);
    // The last known mode applies until the current one has been read: deletions made in device-only mode mustn't reach
    // the server meanwhile.
    if (ownerChanged) rememberStorageMode(isDataHolder(userId) ? LOCAL_MODE : SERVER_MODE);
    // An interrupted move is resumed later, and sets the mode itself.
    if (ownerChanged || !readStorageMove()) {
      // Race: while `user` waited for the mutex, a move may have changed the mode, which the cache knows.
      const mayBeOld = user.dataStorageMode && cachedId === userId;
      await followStorageMode(mayBeOld ? { ...user, dataStorageMode: cached?.dataStorageMode } : user);
    }
    bindPendingPrivacyAcceptance(userId);
    await setLocalDataOwner(userId);
    await claimUnownedPendingPhotos(userId);
    await showWaitingEntries();
    publishOutboxCount(await outboxCount());
    void fetchEmptyQueries(client);
    return ownerChanged;
  });

/** Signs out within seconds, online or offline. The caller only chooses the next page. */
export async function endSession(client: QueryClient): Promise<void> {
  isSigningOut = true;
  try {
    await endPushRegistration();
    await signOutOfService();
    await signOutOfNativeProviders();
    clearClientIntent();
    forgetGuest();
    await clearUserSessionCache(client);
  } finally {
    isSigningOut = false;
  }
}

/**
 * Deletes an account by `remove`, here and on the server, and signs out. If `remove` fails, everything stays. Meanwhile
 * nobody else can sign in or out, and no notice says that the session has ended.
 */
export async function endAccount(client: QueryClient, remove: () => Promise<void>): Promise<void> {
  isSigningOut = true;
  try {
    await inTurn(remove);
    await endSession(client);
  } finally {
    isSigningOut = false;
  }
}

/** Lets a device-only client go on while the server can't say who is signed in; null for everyone else. */
export function takeOfflineIdentity(client: QueryClient): OfflineIdentity | null {
  const { identity, refusedBecause } = resolveOfflineIdentity();
  if (identity) client.setQueryData(queryKeys.me, identity);
  if (refusedBecause === OFFLINE_IDENTITY_REFUSALS.expired) clearOfflineSession();
  return identity;
}
