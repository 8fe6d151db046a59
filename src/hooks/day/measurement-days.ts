import { getLocalDataOwner } from "@/data/device/data-owner";
import { queryKeys } from "@/data/server/query-keys";
import type { Measurement } from "@/domain/day/records";
import { extraSourceIdsOf, type MeasurementDay } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import { ALONG_WITH_WEIGHT } from "@/domain/nutrition/profile-values";
import type { NutritionProfile } from "@/domain/nutrition/records";
import { type Reply, unwrap } from "@/domain/replies";
import { randomId } from "@/platform/random";
import type { DayKey } from "@/platform/today";
import type { MeasurementDeletion } from "@/sync/changes/measurement-changes";
import { mutateTogether, type PartOfChange } from "@/sync/mutate-with-outbox";
import { connectedCache } from "@/sync/queue/shown-entries";
import { isQueued } from "@/sync/queued-write-result";
import { useWrite, type WriteOptions } from "../core/write";

// A day on screen may combine several check-ins. Correcting it keeps one of them; deleting it removes all but those
// with photos.

export interface DayCorrection {
  day: MeasurementDay;
  date: DayKey;
  /** What the form holds: null for an emptied field. */
  values: Measurement;
  clientId?: string;
  /** The profile's new weight, if the newest profileWeightPart was corrected. */
  profileWeight?: number | null;
}

export async function correctDay({
  day,
  date,
  values,
  clientId,
  profileWeight,
}: DayCorrection): Promise<void> {
  const { id, bodyFat = null, height = null, notes = null } = day;
  if (!id) throw new Error("A day without a check-in can't be corrected");
  const others = extraSourceIdsOf(day);
  const correction = randomId("outbox");
  // The other check-ins hold the day's values, so they are deleted only after the correction has arrived.
  const after = [correction];
  const whole = others.length > 0 ? { bodyFat, height, notes } : {};
  await mutateTogether([
    { id: correction, type: "body.updateMeasurement", body: { id, clientId, date, ...whole, ...values } },
    ...others.map((other) => ({ ...deletionPart({ id: other, clientId, date, joins: id }), after })),
    ...profileParts(profileWeight, day, after),
  ]);
}

/** Whether the profile still shows the day's old weight: a newer one may have been entered there since. */
function isInProfile({ weight }: Pick<MeasurementDay, "weight">): boolean {
  const key = [...queryKeys.nutritionProfile, getLocalDataOwner()];
  const shown = connectedCache()?.getQueryData<Reply<NutritionProfile>>(key);
  return shown === undefined || enteredNumber(unwrap(shown)?.weightKg) === enteredNumber(weight);
}

/** The write to the profile that a change entails, if any. */
const profileParts = (
  profileWeight: number | null | undefined,
  day: Pick<MeasurementDay, "weight">,
  after: readonly string[],
): PartOfChange[] =>
  profileWeight && isInProfile(day) ? [{ ...profileWeightPart(profileWeight), after }] : [];

const profileWeightPart = (weightKg: number): PartOfChange => ({
  type: "nutrition.upsertProfile",
  body: { change: { weightKg }, along: ALONG_WITH_WEIGHT },
});

export interface NewWeighing {
  date: DayKey;
  weight: number;
  /** The id for its outbox entry. */
  entryId: string;
  /** The check-in that an earlier try has created, and that is now updated. */
  storedId?: string;
}

/**
 * Logs a weight and updates the profile's. Both are queued atomically, since the app may be closed before the first has
 * arrived.
 */
export async function logWeight({ date, weight, entryId, storedId }: NewWeighing): Promise<unknown> {
  const [measured, profiled] = await mutateTogether([
    storedId
      ? { id: entryId, type: "body.updateMeasurement", body: { id: storedId, weight } }
      : { id: entryId, type: "body.addMeasurement", body: { date, weight } },
    { ...profileWeightPart(weight), after: [entryId] },
  ]);
  return isQueued(measured) ? measured : profiled;
}

const deletionPart = (body: MeasurementDeletion): PartOfChange => ({ type: "body.deleteMeasurement", body });

export interface DayDeletion extends Pick<MeasurementDay, "sourceIds" | "weight"> {
  /** The profile's new weight, if the newest profileWeightPart is deleted: the one before it. */
  profileWeight?: number | null;
}

export async function deleteDay({ sourceIds, weight, profileWeight }: DayDeletion): Promise<void> {
  const deletions = sourceIds.map((id) => ({ ...deletionPart({ id }), id: randomId("outbox") }));
  const after = deletions.map(({ id }) => id);
  await mutateTogether([...deletions, ...profileParts(profileWeight, { weight }, after)]);
}

export const useCorrectMeasurementDay = (options?: WriteOptions<DayCorrection, void>) =>
  useWrite({ write: correctDay }, options);

export const useDeleteMeasurementDay = (options?: WriteOptions<DayDeletion, void>) =>
  useWrite({ write: deleteDay }, options);
