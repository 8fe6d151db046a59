import { getLocalDataOwner, ownItemKey } from "@/data/device/data-owner";
import { isRefusal } from "@/data/device/failure-kinds";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { queryKeys } from "@/data/server/query-keys";
import { type DayMetricPreferences, normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import type { Reply } from "@/domain/replies";
import { unwrap } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage/device-storage";
import { useRead } from "../core/read";
import type { ReadOptions } from "../core/read-options";
import { useWrite, type WriteOptions } from "../core/write";

const ownKey = () => ownItemKey("korvane.dayMetricPreferences");

/** The copy on this device, or null when there is none of the signed-in account. */
export function readStoredPreferences(): unknown {
  try {
    return JSON.parse(readDeviceItem(ownKey()) ?? "null");
  } catch {
    return null;
  }
}

/** `isUnsent`: chosen in device-only mode, and still to be sent to the server. */
export const writeStoredPreferences = (preferences: DayMetricPreferences, isUnsent = false): void =>
  void writeDeviceItem(ownKey(), JSON.stringify(isUnsent ? { ...preferences, isUnsent } : preferences));

/**
 * The client's preferences. While `isKnown` is false they are only defaults, and must not be saved over the real ones.
 */
export interface KnownPreferences extends DayMetricPreferences {
  isKnown: boolean;
}

const stored = (): KnownPreferences => {
  const copy = readStoredPreferences() as Partial<DayMetricPreferences> | null;
  return { ...normalizeDayMetricPreferences(copy), isKnown: copy !== null || isLocalStorageMode() };
};

const fromReply = (reply: Reply<Partial<DayMetricPreferences>>): DayMetricPreferences =>
  normalizeDayMetricPreferences(unwrap(reply));

/**
 * Sends preferences that were chosen in device-only mode, once the data are on the server. `sharedWithCoach` stays as
 * the server has it.
 */
async function withUnsent(known: DayMetricPreferences): Promise<DayMetricPreferences> {
  const copy = readStoredPreferences() as (DayMetricPreferences & { isUnsent?: boolean }) | null;
  if (!copy?.isUnsent) return known;
  const { order, visible } = copy;
  const chosen = normalizeDayMetricPreferences({ ...known, order, visible });
  return fromReply(await integrations.saveDayMetricPreferences(chosen));
}

/**
 * Loads the preferences from the server, or from this device in device-only mode. The device's copy is also the
 * fallback after an error.
 */
export async function loadPreferences({ signal }: { signal?: AbortSignal } = {}): Promise<KnownPreferences> {
  if (isLocalStorageMode()) return stored();
  try {
    const known = fromReply(await integrations.dayMetricPreferences({ signal }));
    if (signal?.aborted) return stored();
    const preferences = await withUnsent(known);
    if (signal?.aborted) return stored();
    writeStoredPreferences(preferences);
    return { ...preferences, isKnown: true };
  } catch (error) {
    const copy = stored();
    if (copy.isKnown) return copy;
    throw error;
  }
}

export const useDayMetricPreferences = (options?: ReadOptions) =>
  useRead(queryKeys.dayMetricPreferences(), loadPreferences, {
    placeholderData: stored,
    staleTime: 300_000,
    ...options,
  });

export const useSaveDayMetricPreferences = (
  options?: WriteOptions<Partial<DayMetricPreferences>, KnownPreferences>,
) =>
  useWrite(
    {
      write: async (chosen, client) => {
        const preferences = normalizeDayMetricPreferences(chosen);
        const owner = getLocalDataOwner();
        const keep = (saved: DayMetricPreferences): KnownPreferences => {
          const known = { ...saved, isKnown: true };
          // Another account may have signed in before the response.
          if (getLocalDataOwner() !== owner) return known;
          // A fetch in flight would bring the former choice back.
          void client.cancelQueries({ queryKey: queryKeys.dayMetricPreferences() });
          writeStoredPreferences(saved, isLocalStorageMode());
          client.setQueryData(queryKeys.dayMetricPreferences(), known);
          return known;
        };
        if (isLocalStorageMode()) return keep(preferences);
        // `sharedWithCoach` isn't updated optimistically: only the server's response says what the coach sees.
        const { sharedWithCoach } =
          client.getQueryData<KnownPreferences>(queryKeys.dayMetricPreferences()) ?? stored();
        keep({ ...preferences, sharedWithCoach });
        try {
          return keep(fromReply(await integrations.saveDayMetricPreferences(preferences)));
        } catch (error) {
          // Unless it was refused, the write may have arrived, so `sharedWithCoach` is fetched. The rest stays as
          // chosen here.
          if (!isRefusal(error))
            void integrations.dayMetricPreferences().then(
              (reply) => keep({ ...preferences, sharedWithCoach: fromReply(reply).sharedWithCoach }),
              () => undefined,
            );
          throw error;
        }
      },
    },
    options,
  );
