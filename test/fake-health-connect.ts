// The phone's health store for tests: only the package's native module is fake.
import { now } from "@/platform/clock";
import { dayKeyOf } from "@/platform/today";

interface Filter {
  timeRangeFilter: { startTime: string; endTime: string };
}

const NOT_INSTALLED = 1;
const INSTALLED = 3;

const onNewPhone = () => ({
  installed: false,
  /** The person's answer to the permission dialog; a promise while it is open. */
  answer: [] as string[] | Error | Promise<string[]>,
  granted: [] as string[],
  timesAsked: 0,
  /** By kind of record and local day. */
  totals: {} as Record<string, Record<string, object>>,
  records: {} as Record<string, object[]>,
  /** Kinds whose reading fails. */
  broken: [] as string[],
  settingsOpened: 0,
});

export const healthStore = onNewPhone();
export const forgetHealthStore = () => Object.assign(healthStore, onNewPhone());

const permissions = (types: string[]) =>
  types.map((recordType) => ({ recordType, accessType: recordType.startsWith("Write") ? "write" : "read" }));

function refuseBroken(type: string): void {
  if (healthStore.broken.includes(type)) throw new Error(`${type} is locked`);
}

const SMALL_PAGE = 2;

export const nativeHalf = {
  getSdkStatus: async () => (healthStore.installed ? INSTALLED : NOT_INSTALLED),
  initialize: async () => healthStore.installed,
  openHealthConnectSettings: () => {
    healthStore.settingsOpened += 1;
  },
  requestPermission: async () => {
    healthStore.timesAsked += 1;
    const answer = await healthStore.answer;
    if (answer instanceof Error) throw answer;
    healthStore.granted = answer;
    return permissions(answer);
  },
  getGrantedPermissions: async () => permissions(healthStore.granted),

  /** Like the store, groups by local days from the given start, up to now at most. */
  aggregateGroupByPeriod: async ({ recordType, timeRangeFilter }: Filter & { recordType: string }) => {
    refuseBroken(recordType);
    const buckets: { startTime: string; result: object }[] = [];
    const end = Math.min(Date.parse(timeRangeFilter.endTime), now());
    for (
      const start = new Date(timeRangeFilter.startTime);
      start.getTime() < end;
      start.setDate(start.getDate() + 1)
    ) {
      const day = dayKeyOf(start);
      const result = healthStore.totals[recordType]?.[day];
      if (result) buckets.push({ startTime: `${day}T${start.toTimeString().slice(0, 5)}`, result });
    }
    return buckets;
  },

  readRecords: async (
    recordType: string,
    { timeRangeFilter, pageToken }: Filter & { pageToken?: string },
  ) => {
    refuseBroken(recordType);
    const isInside = (record: { time?: string; startTime?: string }) => {
      const time = Date.parse(record.time ?? record.startTime ?? "");
      return time >= Date.parse(timeRangeFilter.startTime) && time < Date.parse(timeRangeFilter.endTime);
    };
    const from = Number(pageToken ?? 0);
    const found = (healthStore.records[recordType] ?? []).filter(isInside);
    const next = from + SMALL_PAGE;
    return {
      records: found.slice(from, next),
      ...(next < found.length && { pageToken: String(next) }),
    };
  },
};
