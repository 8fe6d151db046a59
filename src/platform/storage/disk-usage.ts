import { Paths } from "expo-file-system";

/** The disk space in bytes; 0 if the system doesn't tell. */
export const readDiskSpace = (): { total: number; available: number } => ({
  total: Number(Paths.totalDiskSpace) || 0,
  available: Number(Paths.availableDiskSpace) || 0,
});

/** The storage that the app uses, and its quota. Only browsers know them. */
export const estimateUsage = async (): Promise<{ usage: number; quota: number } | null> => null;

/** The size of the platform's own cache of responses. Only browsers have one. */
export const responseCacheBytes = async (): Promise<number> => 0;
export const clearResponseCaches = async (): Promise<void> => undefined;
