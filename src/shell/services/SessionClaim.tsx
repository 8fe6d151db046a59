import { useQueryClient } from "@tanstack/react-query";
import { useEffect, useState } from "react";
import type { CurrentUser } from "@/domain/records";
import { ensureSessionUserCache } from "@/hooks/session";
import { resumeStorageMove } from "@/hooks/storage-switch";
import { createValueStore } from "@/platform/value-store";

const claimed = createValueStore<string | null>(null);

/** The account for which this device is ready: its records, its queue, its mode. */
export const useClaimedUserId = (): string | null => claimed.use();

const AGAIN_MS = 10_000;

/** Hands the device to whoever is signed in, whatever their role, and tries again when that fails. */
export function SessionClaim({ user }: { user: CurrentUser }) {
  const client = useQueryClient();
  const [tries, setTries] = useState(0);
  const { id, role, dataStorageMode } = user;

  // biome-ignore lint/correctness/useExhaustiveDependencies: a failed claim is repeated by counting its tries
  useEffect(() => {
    if (!id) return;
    let again: ReturnType<typeof setTimeout> | undefined;
    ensureSessionUserCache(client, { id, role, dataStorageMode })
      .then(async (ownerChanged) => {
        claimed.set(id);
        if (ownerChanged) await client.invalidateQueries();
        await resumeStorageMove(client);
      })
      .catch(() => {
        again = setTimeout(() => setTries((count) => count + 1), AGAIN_MS);
      });
    return () => clearTimeout(again);
  }, [client, id, role, dataStorageMode, tries]);

  return null;
}
