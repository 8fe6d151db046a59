import { Paths } from "expo-file-system";

/** The room on the device's disk, in bytes; what the system doesn't say is 0. */
export const readDiskSpace = (): { total: number; available: number } => ({
  total: Number(Paths.totalDiskSpace) || 0,
  available: Number(Paths.availableDiskSpace) || 0,
});

/** What the app uses of the room that it may use. Only browsers know. */
export const estimateUsage = async (): Promise<{ usage: number; quota: number } | null> => null;

/** The answers that the platform keeps by itself. Only browsers do. */
export const responseCacheBytes = async (): Promise<number> => 0;
export const clearResponseCaches = async (): Promise<void> => undefined;
