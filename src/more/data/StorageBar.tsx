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

/** What people see: the app's own pages are counted, but say nothing to them. */
export const SHOWN_BUCKETS = STORAGE_BUCKETS.filter(({ id }) => id !== "shell");

/** Narrower than this a part could not be seen. */
const NARROWEST = 2;

/** How the kinds share the room. */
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
