import type { QueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isBrowserOffline } from "@/data/device/failure-kinds";
import { clearFoodCache, estimateFoodCacheBytes } from "@/data/device/food-cache";
import { clearMediaCache, estimateMediaCacheBytes } from "@/data/device/media-cache";
import { clearPlanOfflineCache } from "@/data/device/offline-plans";
import { listOutbox, outboxCount } from "@/data/device/outbox";
import { estimatePendingPhotoBytes } from "@/data/device/pending-photos";
import { createStore, values } from "@/data/device/stores";
import type { TextKey } from "@/i18n/translate";
import {
  clearResponseCaches,
  estimateUsage,
  readDiskSpace,
  responseCacheBytes,
} from "@/platform/storage/disk-usage";
import { clearQueries } from "../persisted-queries";

/** The kinds of data that the app stores for offline use. */
export const STORAGE_BUCKETS = [
  { id: "queries", labelKey: "app.logSheet.storage.buckets.queries", canClear: true },
  { id: "plans", labelKey: "app.logSheet.storage.buckets.plans", canClear: true },
  { id: "media", labelKey: "app.logSheet.storage.buckets.media", canClear: true },
  { id: "food", labelKey: "app.logSheet.storage.buckets.food", canClear: true },
  { id: "shell", labelKey: "app.logSheet.storage.buckets.shell", canClear: true },
  { id: "outbox", labelKey: "app.logSheet.storage.buckets.outbox", canClear: false },
] as const satisfies readonly { id: string; labelKey: TextKey; canClear: boolean }[];

export type BucketId = (typeof STORAGE_BUCKETS)[number]["id"];

export interface StorageBreakdown {
  /** In bytes. */
  buckets: Record<BucketId, number>;
  totalBytes: number;
  usageBytes: number;
  /** 0 if unknown. */
  quotaBytes: number;
  pendingOutbox: number;
}

/** About how many bytes a stored value takes. */
export function estimateEntryBytes(value: unknown): number {
  if (value === null || value === undefined) return 0;
  if (typeof value === "string") return 2 * value.length;
  if (typeof value !== "object") return 8;
  if (value instanceof ArrayBuffer) return value.byteLength;
  if (typeof Blob !== "undefined" && value instanceof Blob) return value.size;
  return Object.values(value).reduce<number>((sum, part) => sum + estimateEntryBytes(part), 0);
}

const measureIdbStore = async (name: string): Promise<number> =>
  estimateEntryBytes(await values(createStore(name, "v1")));

export async function getStorageBreakdown(): Promise<StorageBreakdown> {
  const [queries, plans, media, food, photos, shell, queue] = await Promise.all([
    measureIdbStore("korvane-query-cache"),
    measureIdbStore("korvane-plan-offline"),
    estimateMediaCacheBytes(),
    estimateFoodCacheBytes(),
    estimatePendingPhotoBytes(),
    responseCacheBytes(),
    listOutbox(),
  ]);
  const buckets = { queries, plans, media, food, shell, outbox: estimateEntryBytes(queue) + photos };
  const totalBytes = Object.values(buckets).reduce((sum, bytes) => sum + bytes, 0);
  const estimate = await estimateUsage().catch(() => null);
  return {
    buckets,
    totalBytes,
    usageBytes: estimate?.usage || totalBytes,
    quotaBytes: estimate?.quota ?? 0,
    pendingOutbox: queue.length,
  };
}

/** Whether caches may be cleared. Offline they can't be refetched, so not while writes are queued. */
export const canClearOfflineBucket = async (): Promise<boolean> =>
  !isBrowserOffline() || (await outboxCount()) === 0;

export const OFFLINE_PENDING = "offline_pending";

const CLEAR: Partial<Record<string, (client: QueryClient) => Promise<void>>> = {
  queries: clearQueries,
  plans: clearPlanOfflineCache,
  media: clearMediaCache,
  food: clearFoodCache,
  shell: clearResponseCaches,
} satisfies Partial<Record<BucketId, unknown>>;

export async function clearStorageBucket(id: string, client: QueryClient): Promise<void> {
  if (id === "outbox") throw new Error("Outbox cannot be cleared from storage settings");
  if (!(await canClearOfflineBucket())) throw new Error(OFFLINE_PENDING);
  const clear = CLEAR[id];
  if (!clear) throw new Error(`Unknown bucket: ${id}`);
  await clear(client);
}

/** Empties all but what exists only here: unsent work, photos, records and favourites. */
export async function clearAllOfflineData(client: QueryClient): Promise<void> {
  if (!(await canClearOfflineBucket())) throw new Error(OFFLINE_PENDING);
  await Promise.all(Object.values(CLEAR).map((clear) => clear?.(client)));
}

const KB = 1024;

export function formatStorageBytes(bytes: number): string {
  const size = Number.isFinite(bytes) ? bytes : 0;
  if (size < KB) return `${size} B`;
  return size < KB * KB ? `${(size / KB).toFixed(1)} KB` : `${(size / KB / KB).toFixed(1)} MB`;
}

const ALMOST_FULL = 0.8;

function readStoragePressure(): { ratio: number; high: boolean } {
  try {
    const { total, available } = readDiskSpace();
    const ratio = total > 0 ? (total - available) / total : 0;
    return { ratio, high: ratio >= ALMOST_FULL };
  } catch {
    return { ratio: 0, high: false };
  }
}

/** Whether the device's disk is nearly full, as it was when the screen opened. */
export const useStoragePressure = () => useState(readStoragePressure)[0];
