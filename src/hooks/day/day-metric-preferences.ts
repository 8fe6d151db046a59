import { getLocalDataOwner, ownItemKey } from "@/data/device/data-owner";
import { isRefusal } from "@/data/device/failure-kinds";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { queryKeys } from "@/data/server/query-keys";
import { type DayMetricPreferences, normalizeDayMetricPreferences } from "@/domain/day/day-metrics";
import type { Reply } from "@/domain/replies";
import { unwrap } from "@/domain/replies";
import { readDeviceItem, writeDeviceItem } from "@/platform/storage";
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

/** `isUnsent`: chosen while the data were on this phone alone, and still to be told to the server. */
export const writeStoredPreferences = (preferences: DayMetricPreferences, isUnsent = false): void =>
  void writeDeviceItem(ownKey(), JSON.stringify(isUnsent ? { ...preferences, isUnsent } : preferences));

/** What the client has chosen, and whether that was read or is a guess: nothing may be saved over a guess. */
export interface KnownPreferences extends DayMetricPreferences {
  isKnown: boolean;
}

const stored = (): KnownPreferences => {
  const copy = readStoredPreferences() as Partial<DayMetricPreferences> | null;
  return { ...normalizeDayMetricPreferences(copy), isKnown: copy !== null || isLocalStorageMode() };
};

const fromReply = (reply: Reply<Partial<DayMetricPreferences>>): DayMetricPreferences =>
  normalizeDayMetricPreferences(unwrap(reply));

/** What was chosen while the data were on this phone goes to the server with them. What the coach sees stays as it was. */
async function withUnsent(known: DayMetricPreferences): Promise<DayMetricPreferences> {
  const copy = readStoredPreferences() as (DayMetricPreferences & { isUnsent?: boolean }) | null;
  if (!copy?.isUnsent) return known;
  const { order, visible } = copy;
  const chosen = normalizeDayMetricPreferences({ ...known, order, visible });
  return fromReply(await integrations.saveDayMetricPreferences(chosen));
}

/** The choice, from the server or this device: with a copy here, a server that can't be reached is no failure. */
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
          // A late answer is none for whoever has signed in since.
          if (getLocalDataOwner() !== owner) return known;
          // An answer that is still on its way would bring the former choice back.
          void client.cancelQueries({ queryKey: queryKeys.dayMetricPreferences() });
          writeStoredPreferences(saved, isLocalStorageMode());
          client.setQueryData(queryKeys.dayMetricPreferences(), known);
          return known;
        };
        if (isLocalStorageMode()) return keep(preferences);
        // What the coach sees is for the server to say: until then the former choice stands here.
        const { sharedWithCoach } =
          client.getQueryData<KnownPreferences>(queryKeys.dayMetricPreferences()) ?? stored();
        keep({ ...preferences, sharedWithCoach });
        try {
          return keep(fromReply(await integrations.saveDayMetricPreferences(preferences)));
        } catch (error) {
          // It may have arrived all the same. What somebody wants to see here stays their own choice.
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
