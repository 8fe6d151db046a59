import { Linking, TurboModuleRegistry } from "react-native";
import {
  type AggregateResultRecordType,
  aggregateGroupByPeriod,
  getGrantedPermissions,
  getSdkStatus,
  initialize,
  openHealthConnectSettings,
  type RecordType,
  readRecords,
  requestPermission,
  SdkAvailabilityStatus,
} from "react-native-health-connect";
import { blockRestartUntilReturn } from "./lifecycle/restart-block";

const STORE_PACKAGE = "com.google.android.apps.healthdata";
const PAGE_SIZE = 1000;

export interface TimeSpan {
  start: Date;
  end: Date;
}

/** Whether this build can talk to the phone's health store. Says nothing about whether the phone has one. */
export const isHealthConnectPresent = (): boolean => TurboModuleRegistry.get("HealthConnect") !== null;

let isInitialized = false;

/** Whether the phone has a health store that can be used now. */
export async function isHealthConnectReady(): Promise<boolean> {
  try {
    if (!isHealthConnectPresent()) return false;
    if ((await getSdkStatus()) !== SdkAvailabilityStatus.SDK_AVAILABLE) return false;
    isInitialized ||= await initialize();
    return isInitialized;
  } catch {
    return false;
  }
}

const readable = (permissions: readonly { accessType: string; recordType: string }[]): string[] =>
  permissions.filter(({ accessType }) => accessType === "read").map(({ recordType }) => recordType);

/** Shows the phone's permission dialog; returns the types that may be read afterwards, perhaps not all of them. */
export async function requestHealthTypes(types: readonly RecordType[]): Promise<string[]> {
  blockRestartUntilReturn();
  return readable(await requestPermission(types.map((recordType) => ({ accessType: "read", recordType }))));
}

/** The kinds of records that the person lets the app read. */
export const readableHealthTypes = async (): Promise<string[]> => readable(await getGrantedPermissions());

const filterOf = ({ start, end }: TimeSpan) => ({
  operator: "between" as const,
  startTime: start.toISOString(),
  endTime: end.toISOString(),
});

/** Sums and averages by day, each with the local time at which its day starts. */
export const readDailyTotals = (
  recordType: AggregateResultRecordType,
  span: TimeSpan,
): Promise<{ startTime: string; result: object }[]> =>
  aggregateGroupByPeriod({
    recordType,
    timeRangeFilter: filterOf(span),
    timeRangeSlicer: { period: "DAYS", length: 1 },
  });

/** The records themselves, however many there are. */
export async function readHealthRecords(recordType: RecordType, span: TimeSpan): Promise<object[]> {
  const records: object[] = [];
  let pageToken: string | undefined;
  do {
    const page = await readRecords(recordType, {
      timeRangeFilter: filterOf(span),
      pageSize: PAGE_SIZE,
      ...(pageToken && { pageToken }),
    });
    records.push(...page.records);
    pageToken = page.pageToken || undefined;
  } while (pageToken);
  return records;
}

/** Opens the health store's page in the phone's app store, where it can be installed or updated. */
export async function openHealthConnectInstallPage(): Promise<void> {
  blockRestartUntilReturn();
  const page = `details?id=${STORE_PACKAGE}`;
  await Linking.openURL(`market://${page}`)
    .catch(() => Linking.openURL(`https://play.google.com/store/apps/${page}`))
    .catch(() => undefined);
}

/** Opens the settings for what may be read; without a usable health store, the page where it can be installed. */
export async function openHealthConnectPermissionSettings(): Promise<void> {
  // Without the health store there are no such settings, and opening them would crash the app.
  if (!(await isHealthConnectReady())) return openHealthConnectInstallPage();
  blockRestartUntilReturn();
  openHealthConnectSettings();
}
