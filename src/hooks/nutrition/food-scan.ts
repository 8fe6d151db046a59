import { nutrition } from "@/data/server/endpoints/nutrition";
import { useWrite, type WriteOptions } from "../core/write";

export const useScanFoodText = (options?: WriteOptions<{ text: string; locale: string }>) =>
  useWrite({ write: (meal) => nutrition.scanFoodText(meal) }, options);

export const useScanFoodImage = (options?: WriteOptions<{ formData: FormData; signal?: AbortSignal }>) =>
  useWrite({ write: ({ formData, signal }) => nutrition.scanFoodImage(formData, { signal }) }, options);
