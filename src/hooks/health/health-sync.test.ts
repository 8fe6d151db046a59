import { NativeModules } from "react-native";
import { rememberHealthStart } from "@/data/device/health-start";
import { setLocalDataOwner } from "@/data/device/records";
import { LOCAL_MODE, rememberStorageMode, SERVER_MODE } from "@/data/device/storage-mode";
import { integrations } from "@/data/server/endpoints/integrations";
import { HEALTH_RECORD_TYPES } from "@/domain/health/store-records";
import { unwrap } from "@/domain/replies";
import { getHealthDay } from "@/sync/on-device/health";
import { forgetHealthStore, healthStore } from "../../../test/fake-health-connect";
import { forgetDatabases } from "../../../test/fake-sqlite";
import { readHealthDay } from "./health-days";
import { readHealthConnectDaily } from "./health-reader";
import {
  connectAppleHealth,
  lastAppleHealthError,
  readAppleHealthStatus,
  requestAppleHealthAccess,
  syncAppleHealth,
} from "./health-sync";

const sync = jest.spyOn(integrations, "appleHealthSync");
const status = jest.spyOn(integrations, "appleHealthStatus");

beforeEach(async () => {
  jest.useFakeTimers({ doNotFake: ["setImmediate", "nextTick", "queueMicrotask"] });
  jest.setSystemTime(new Date(2026, 4, 4, 9));
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  forgetDatabases();
  forgetHealthStore();
  rememberStorageMode(SERVER_MODE);
  await setLocalDataOwner("mia");
  Object.assign(healthStore, {
    installed: true,
    granted: [...HEALTH_RECORD_TYPES],
    answer: [...HEALTH_RECORD_TYPES],
  });
  sync.mockReset().mockResolvedValue({});
  status.mockReset();
});
afterEach(() => jest.useRealTimers());

const at = (day: number, hour: number, minute = 0, second = 0) =>
  new Date(2026, 4, day, hour, minute, second).toISOString();

test("a day holds the store's totals, the last weighing, the mean of the oxygen and nothing that is zero", async () => {
  healthStore.totals = {
    Steps: { "2026-05-03": { COUNT_TOTAL: 8123 }, "2026-05-02": { COUNT_TOTAL: 0 } },
    Distance: {
      "2026-05-03": { DISTANCE: { inKilometers: 6.126 } },
      "2026-05-02": { DISTANCE: { inKilometers: 0.001 } },
    },
    ExerciseSession: { "2026-05-03": { EXERCISE_DURATION_TOTAL: { inSeconds: 90 } } },
  };
  healthStore.records = {
    Weight: [
      { time: at(3, 7), weight: { inKilograms: 80.24 } },
      { time: at(3, 21), weight: { inKilograms: 79.96 } },
      { time: at(3, 12), weight: { inKilograms: 85 } },
    ],
    BodyFat: [
      { time: at(3, 7), percentage: 20 },
      { time: at(3, 7), percentage: { value: 21.26 } },
    ],
    OxygenSaturation: [96, 97, 97.4].map((percentage, index) => ({ time: at(3, index), percentage })),
  };
  expect(await readHealthConnectDaily(30)).toEqual({
    failed: [],
    days: [
      {
        date: "2026-05-03",
        steps: 8123,
        distanceKm: 6.13,
        exerciseMinutes: 2,
        bodyMassKg: 80,
        bodyFatPercent: 21.3,
        bloodOxygenPercent: 96.8,
      },
    ],
  });
});

test("nights and weighings keep the local day of the time zone where they were recorded", async () => {
  const there = (hours: number) => ({ totalSeconds: hours * 3600 });
  const night = (endZoneOffset: object, startTime: string, endTime: string) => ({
    startTime,
    endTime,
    endZoneOffset,
  });
  healthStore.records = {
    SleepSession: [
      night(there(9), "2026-04-27T16:00:00Z", "2026-04-28T00:00:00Z"),
      night(there(9), "2026-04-28T13:00:00Z", "2026-04-28T20:00:00Z"),
      night(there(-10), "2026-05-01T11:00:00Z", "2026-05-01T17:00:00Z"),
    ],
    Weight: [
      { time: "2026-04-28T20:30:00Z", zoneOffset: there(9), weight: { inKilograms: 80 } },
      { time: "2026-05-02T09:00:00Z", zoneOffset: there(-10), weight: { inKilograms: 81 } },
    ],
  };
  const { days } = await readHealthConnectDaily(30);
  expect(days.map(({ date, sleepMinutes, bodyMassKg }) => [date, sleepMinutes, bodyMassKg])).toEqual([
    ["2026-04-28", 480, undefined],
    ["2026-04-29", 420, 80],
    ["2026-05-01", 360, 81],
  ]);
});

test("the oldest day is complete, even if it began earlier in another time zone", async () => {
  const kiritimati = { totalSeconds: 14 * 3600 };
  const night = { startTime: "2026-04-04T08:00:00Z", endTime: "2026-04-04T16:00:00Z" };
  healthStore.records = {
    SleepSession: [{ ...night, endZoneOffset: kiritimati }],
    Weight: [{ time: "2026-04-04T16:15:00Z", zoneOffset: kiritimati, weight: { inKilograms: 80 } }],
  };
  const { days } = await readHealthConnectDaily(30);
  expect(days).toEqual([expect.objectContaining({ date: "2026-04-05", bodyMassKg: 80, sleepMinutes: 480 })]);
});

test("only permitted types are read", async () => {
  healthStore.totals = {
    Steps: { "2026-05-03": { COUNT_TOTAL: 1 } },
    FloorsClimbed: { "2026-05-03": { FLOORS_CLIMBED_TOTAL: 1 } },
  };
  healthStore.granted = ["Steps", "WriteFloors"];
  expect((await readHealthConnectDaily(30)).days).toEqual([{ date: "2026-05-03", steps: 1 }]);
});

// The clocks change in these weeks, in Los Angeles or in Auckland.
test.each([
  ["just after midnight in spring", new Date(2026, 2, 9, 0, 20)],
  ["late in the evening in autumn", new Date(2026, 10, 2, 23, 40)],
  ["just after midnight in September", new Date(2026, 8, 28, 0, 20)],
  ["late in the evening in April", new Date(2026, 3, 6, 23, 40)],
  ["on a plain day", new Date(2026, 6, 15, 0, 0, 30)],
])("every day is there once: %s", async (_name, moment) => {
  jest.setSystemTime(moment);
  const days = Array.from({ length: 32 }, (_, back) => {
    const day = new Date(moment.getFullYear(), moment.getMonth(), moment.getDate() - 31 + back, 12);
    const two = (value: number) => String(value).padStart(2, "0");
    return `${day.getFullYear()}-${two(day.getMonth() + 1)}-${two(day.getDate())}`;
  });
  healthStore.totals = { Steps: Object.fromEntries(days.map((day) => [day, { COUNT_TOTAL: 5 }])) };
  const { days: read } = await readHealthConnectDaily(30);
  expect(read.map(({ date }) => date)).toEqual(days.slice(2));
});

test("a sync sends the days read, and connects even if there are none", async () => {
  expect(await syncAppleHealth()).toBe("empty");
  expect(sync).toHaveBeenLastCalledWith({ days: [] }, { owner: "mia" });
  healthStore.totals = { Steps: { "2026-05-04": { COUNT_TOTAL: 12 } } };
  expect(await syncAppleHealth()).toBe("synced");
  expect(sync).toHaveBeenLastCalledWith({ days: [{ date: "2026-05-04", steps: 12 }] }, { owner: "mia" });
});

test("clients who left their daily logs on the phone share no health data from before that day", async () => {
  rememberHealthStart("mia", "2026-05-03");
  healthStore.totals = {
    Steps: Object.fromEntries(["02", "03", "04"].map((day) => [`2026-05-${day}`, { COUNT_TOTAL: 5 }])),
  };
  await syncAppleHealth();
  const [{ days }] = sync.mock.lastCall as unknown as [{ days: { date: string }[] }];
  expect(days.map(({ date }) => date)).toEqual(["2026-05-03", "2026-05-04"]);
  rememberHealthStart("mia", null);
});

test.each([
  ["refused", { answer: [] }, "denied", null],
  ["a part allowed", { answer: ["Steps"] }, "empty", null],
  ["no store on the phone", { installed: false }, "unsupported", null],
  ["a dialog that fails", { answer: new Error("Busy") }, "error", "Permission: Busy"],
])("connecting with %s", async (_name, phone, outcome, error) => {
  Object.assign(healthStore, phone);
  expect([await connectAppleHealth(), lastAppleHealthError()]).toEqual([outcome, error]);
  expect(sync).toHaveBeenCalledTimes(outcome === "empty" ? 1 : 0);
});

test("a failed sync says at which step; the next attempt starts clean", async () => {
  sync.mockRejectedValueOnce(new Error("Server busy"));
  expect(await syncAppleHealth()).toBe("error");
  expect(lastAppleHealthError()).toBe("Sending to the server: Server busy");
  expect([await requestAppleHealthAccess(), lastAppleHealthError()]).toEqual(["granted", null]);
});

test("a build without the package reads nothing and sends nothing", async () => {
  const nativeHalf = NativeModules.HealthConnect;
  delete NativeModules.HealthConnect;
  expect([await syncAppleHealth(), await connectAppleHealth(), await requestAppleHealthAccess()]).toEqual([
    "unsupported",
    "unsupported",
    "unsupported",
  ]);
  NativeModules.HealthConnect = nativeHalf;
  expect(sync).not.toHaveBeenCalled();
});

test("a failed status request doesn't count as disconnected", async () => {
  const failure = new Error("Offline");
  status.mockRejectedValueOnce(failure);
  expect(await readAppleHealthStatus()).toMatchObject({ connected: false, failure });
  status.mockResolvedValueOnce({ data: { connected: true, lastSyncAt: at(3, 9) } });
  expect(await readAppleHealthStatus()).toEqual({ connected: true, lastSyncAt: at(3, 9), latestDay: null });
});

test("in device-only mode a failed reading keeps the stored values, and nothing is sent to the server", async () => {
  rememberStorageMode(LOCAL_MODE);
  jest.spyOn(integrations, "healthDay").mockRejectedValue(new Error("Not to be asked"));
  healthStore.totals = {
    Steps: { "2026-05-03": { COUNT_TOTAL: 8000 } },
    FloorsClimbed: { "2026-05-03": { FLOORS_CLIMBED_TOTAL: 4 } },
  };
  healthStore.records = { SleepSession: [{ startTime: at(2, 23), endTime: at(3, 7) }] };
  expect(await syncAppleHealth()).toBe("synced");

  healthStore.broken = ["Steps", "SleepSession"];
  healthStore.totals = { FloorsClimbed: { "2026-05-03": { FLOORS_CLIMBED_TOTAL: 5 } } };
  expect(await syncAppleHealth()).toBe("synced");
  expect(unwrap(await readHealthDay("2026-05-03"))).toMatchObject({
    steps: 8000,
    floors: 5,
    sleepMinutes: 480,
  });

  // A field that was read without a value was deleted in the health store.
  healthStore.broken = [];
  expect(await syncAppleHealth()).toBe("synced");
  expect(unwrap(await readHealthDay("2026-05-03"))?.steps).toBeUndefined();
  expect(await readAppleHealthStatus()).toMatchObject({ connected: true, latestDay: { date: "2026-05-03" } });
  expect(sync).not.toHaveBeenCalled();

  // The goal is in the profile: a caller that has it gets it back with the figures.
  expect(unwrap(await readHealthDay("2026-05-03"))?.targetSteps).toBeNull();
  const withGoal = await getHealthDay("2026-05-03", { targetSteps: 9000 });
  expect(withGoal.data).toMatchObject({ connected: true, floors: 5, targetSteps: 9000 });
});
