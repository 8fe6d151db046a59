import {
  type DayMetricId,
  type DayMetricPreferences,
  isDayMetricAllowedForGender,
} from "@/domain/day/day-metrics";

interface Fixed {
  pinned: readonly DayMetricId[];
  gender?: string | null;
}

/** Whether the client may move a metric. Those that can't be moved keep their places. */
export const isMovable = (id: DayMetricId, { pinned, gender }: Fixed): boolean =>
  !pinned.includes(id) && isDayMetricAllowedForGender(id, gender);

/** Swaps a metric with the next movable one above (-1) or below (1) it. */
export function moved(
  order: readonly DayMetricId[],
  id: DayMetricId,
  step: -1 | 1,
  fixed: Fixed,
): DayMetricId[] {
  const from = order.indexOf(id);
  let to = from + step;
  let other = order[to];
  while (other && !isMovable(other, fixed)) {
    to += step;
    other = order[to];
  }
  if (from < 0 || !other) return [...order];
  return order.map((one, place) => (place === from ? other : place === to ? id : one));
}

/** Adds a metric to a list, once, or takes it out. */
export const withMetric = (ids: readonly DayMetricId[], id: DayMetricId, isIn: boolean): DayMetricId[] => {
  const others = ids.filter((one) => one !== id);
  return isIn ? [...others, id] : others;
};

export type MetricChange = (preferences: DayMetricPreferences) => DayMetricPreferences;
