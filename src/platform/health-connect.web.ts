import { openLink } from "./open-link";

// A browser is like a phone without a health store.
export const isHealthConnectPresent = (): boolean => false;
export const isHealthConnectReady = async (): Promise<boolean> => false;
export const requestHealthTypes = async (): Promise<string[]> => [];
export const readableHealthTypes = async (): Promise<string[]> => [];
export const readDailyTotals = async (): Promise<{ startTime: string; result: object }[]> => [];
export const readHealthRecords = async (): Promise<object[]> => [];

export async function openHealthConnectInstallPage(): Promise<void> {
  openLink("https://play.google.com/store/apps/details?id=com.google.android.apps.healthdata");
}

export const openHealthConnectPermissionSettings = openHealthConnectInstallPage;
