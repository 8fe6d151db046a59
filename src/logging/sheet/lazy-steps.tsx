import { LazyScreen, lazyPart } from "@/frame/lazy";
import type { FoodLogScanBodyProps } from "@/nutrition/ai-scan/FoodLogScanBody";

// Loaded on demand: few people open these steps each day. The sheet itself is loaded soon after the start.

const scanBody = lazyPart(async () => (await import("@/nutrition/ai-scan/FoodLogScanBody")).FoodLogScanBody);
export const FoodLogScanBody = (props: FoodLogScanBodyProps) => <LazyScreen part={scanBody} props={props} />;

const storageBody = lazyPart(async () => (await import("@/more/data/StorageSheetBody")).StorageSheetBody);
export const StorageSheetBody = () => <LazyScreen part={storageBody} props={{}} />;
