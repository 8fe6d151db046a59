import { saveHealthDays } from "../health";
import { createMedia } from "../media";
import { measurementsOf, measurementTable, type StoredPhoto } from "../resources/measurements";
import type { Store } from "../store";
import { dayBefore, doneBefore, variation } from "./calendar";
import type { Build } from "./figures";

const YEARS_2 = 730;

/** Two years of check-ins, about one a week and now and then two on a day. */
export function fillMeasurements(
  store: Store,
  clientId: string,
  { from, to, height }: { from: number; to: number; height: number },
): void {
  const measurements = measurementTable(store);
  const { between, chance } = variation(clientId.length * 7919);
  const add = (days: number, hour: number, values: object) => {
    const id = `measurement-${clientId}-${days}-${hour}`;
    measurements.put({
      ...values,
      id,
      clientId,
      date: dayBefore(days),
      createdAt: doneBefore(days, hour),
      updatedAt: doneBefore(days, hour),
    });
  };
  for (let days = YEARS_2; days > 0; days -= between(5, 9)) {
    const share = 1 - days / YEARS_2;
    const weight = Number((from + (to - from) * share + between(-0.6, 0.6, 1)).toFixed(1));
    const waist = Number((weight * 1.12).toFixed(1));
    add(days, 7, {
      weight,
      height,
      bodyFat: between(20 - 3 * share, 22 - 3 * share, 1),
      ...(chance(0.3) && { waist, hips: waist + 14, chest: waist + 12 }),
    });
    if (chance(0.1)) add(days, 20, { weight: Number((weight + 0.5).toFixed(1)), notes: "After dinner" });
  }
  add(0, 7, { weight: to, height });
}

/** More than a year of photos, some on days with two check-ins: places among the check-ins, newest first. */
const PHOTO_PLACES = [1, 14, 30, 60];
const ANGLES = ["front", "back", "side_left"] as const;

/** How a body has changed between the first photo and the last. */
export type Change = Record<keyof Build, [from: number, to: number]>;

export function fillPhotos(store: Store, clientId: string, change: Change): void {
  const media = createMedia(store);
  const newestFirst = measurementsOf(store, clientId);
  const onDaysWithTwo = newestFirst.filter(({ notes }) => notes).slice(0, 2);
  const chosen = newestFirst.filter(
    (measurement, place) => PHOTO_PLACES.includes(place) || onDaysWithTwo.includes(measurement),
  );
  for (const [index, measurement] of chosen.entries()) {
    const share = 1 - index / (chosen.length - 1);
    const parts = Object.entries(change).map(([part, [from, to]]) => [part, from + (to - from) * share]);
    const build: Build = Object.fromEntries(parts);
    for (const angle of ANGLES) {
      const url = media.keepMotif({ personId: clientId, kind: "progress", angle, build });
      const id = `photo-${clientId}-${index}-${angle}`;
      store
        .table<StoredPhoto>("photos")
        .put({ id, measurementId: measurement.id, angle, url, uploadedAt: measurement.createdAt });
    }
  }
}

/** A month from the phone's health store, with gaps. */
export function fillHealth(
  store: Store,
  userId: string,
  today: { steps: number; activeCalories: number },
  hasCycle = false,
): void {
  const { between, chance } = variation(userId.length * 104729);
  const days = Array.from({ length: 30 }, (_, index) => 29 - index).flatMap((before) => {
    if (before > 0 && (chance(0.1) || before === 3)) return [];
    const sleepMinutes = between(380, 500);
    const end = doneBefore(before, 6, between(10, 50));
    const start = new Date(Date.parse(end) - (sleepMinutes + 20) * 60_000).toISOString();
    const values = {
      date: dayBefore(before),
      steps: before === 0 ? today.steps : between(4000, 14000),
      activeCalories: before === 0 ? today.activeCalories : between(250, 750),
      distanceKm: between(3, 10, 2),
      floors: between(2, 18),
      exerciseMinutes: between(10, 75),
      heartRateAvg: between(66, 78),
      restingHeartRate: between(54, 61),
      bloodOxygenPercent: between(95, 99, 1),
      respiratoryRate: between(13, 16, 1),
      sleepMinutes,
      sleepStart: start,
      sleepEnd: end,
      sleepStages: stagesOf(start, end),
      ...(chance(0.2) && { vo2Max: between(41, 44, 1) }),
      ...(hasCycle && before >= 8 && before <= 12 && { menstrualFlow: "medium" }),
    };
    return [values];
  });
  saveHealthDays(store, userId, days);
}

function stagesOf(start: string, end: string) {
  const stages = ["core", "deep", "core", "rem", "awake", "core", "deep", "rem"];
  const step = (Date.parse(end) - Date.parse(start)) / stages.length;
  const at = (index: number) => new Date(Date.parse(start) + step * index).toISOString();
  return stages.map((stage, index) => ({ stage, start: at(index), end: at(index + 1) }));
}
