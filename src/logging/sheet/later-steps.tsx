import { later, UsedLater } from "@/frame/later";
import type { FoodLogScanBodyProps } from "@/nutrition/ai-scan/FoodLogScanBody";

// Steps that few people open each day. The sheet itself is loaded soon after the start.

const scanBody = later(async () => (await import("@/nutrition/ai-scan/FoodLogScanBody")).FoodLogScanBody);
export const FoodLogScanBody = (props: FoodLogScanBodyProps) => <UsedLater part={scanBody} props={props} />;

const storageBody = later(async () => (await import("@/more/data/StorageSheetBody")).StorageSheetBody);
export const StorageSheetBody = () => <UsedLater part={storageBody} props={{}} />;
