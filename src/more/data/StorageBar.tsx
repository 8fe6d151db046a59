import { View } from "react-native";
import { type BucketId, STORAGE_BUCKETS, type StorageBreakdown } from "@/hooks/storage/offline-storage";
import { cn } from "@/ui/cn";

export const BUCKET_COLORS: Readonly<Record<BucketId, string>> = {
  queries: "bg-m-primary",
  plans: "bg-m-primary",
  media: "bg-success",
  food: "bg-m-primary-light",
  shell: "bg-m-muted/50",
  outbox: "bg-m-muted",
};

/** The visible categories. The app's own pages are part of the total, but mean nothing to users. */
export const SHOWN_BUCKETS = STORAGE_BUCKETS.filter(({ id }) => id !== "shell");

/** The minimum width in percent, so that each part stays visible. */
const NARROWEST = 2;

/** The share of each category in the storage used. */
export function StorageBar({ buckets, totalBytes }: StorageBreakdown) {
  return (
    <View className="h-10 w-full flex-row overflow-hidden rounded-full bg-m-action">
      {SHOWN_BUCKETS.filter(({ id }) => buckets[id] > 0).map(({ id }) => (
        <View
          key={id}
          className={cn("h-full", BUCKET_COLORS[id])}
          style={{ width: `${Math.max(NARROWEST, (buckets[id] / totalBytes) * 100)}%` }}
        />
      ))}
    </View>
  );
}
