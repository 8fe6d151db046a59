import type { QueryClient } from "@tanstack/react-query";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { clearOutbox } from "@/data/device/outbox";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { emitAppEvent } from "@/platform/events";
import * as signals from "@/platform/lifecycle/device-signals";
import { connectOutbox, hideWaitingEntries } from "@/sync/sending/sender";
import { withCache } from "./with-cache";

/**
 * A phone for tests of logging: somebody is signed in, their offline queue is empty, and its changes show in the query
 * cache. Called once in a file; each test starts online with a new cache.
 *
 *     const phone = withQueue();
 *     test("…", async () => {
 *       const { result } = renderHook(() => useAddMeasurement(), phone);
 *       phone.setOnline(false);
 */
export function withQueue(owner = "ann") {
  let cache = withCache();
  let isOnline = true;

  beforeEach(async () => {
    jest.spyOn(signals, "isDeviceOnline").mockImplementation(() => isOnline);
    isOnline = true;
    cache = withCache();
    writeLocalDataOwner(owner);
    rememberStorageMode("server");
    await clearOutbox();
    connectOutbox(cache.client);
  });
  afterEach(() => {
    hideWaitingEntries();
    cache.client.clear();
  });

  return {
    owner,
    get client(): QueryClient {
      return cache.client;
    },
    get wrapper() {
      return cache.wrapper;
    },
    /** The connectivity that the phone reports. Requests have to be mocked by the test. */
    setOnline(online: boolean): void {
      isOnline = online;
      emitAppEvent(online ? "online" : "offline");
    },
  };
}
