import { recoveryColors } from "../theme/palettes";

/** How long ago a muscle was trained; "idle" if there is no data. */
export type RecoveryBucket = "fatigued" | "moderate" | "fresh" | "idle";

export type TrainedBucket = Exclude<RecoveryBucket, "idle">;
export type BucketCounts = Partial<Readonly<Record<TrainedBucket, number>>>;

export const RECOVERY_LEGEND_ORDER: readonly TrainedBucket[] = ["fatigued", "moderate", "fresh"];

/** The colour of a bucket, the same on the figure and beside it. */
export function recoveryColor(bucket: RecoveryBucket, isDark = false): string {
  const colors = recoveryColors(isDark);
  return Object.hasOwn(colors, bucket) ? colors[bucket] : colors.idle;
}
