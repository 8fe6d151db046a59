import { rememberStorageMode } from "@/data/device/storage-mode";
import { withDayUpdate as mockWithUpdate } from "@/domain/day/day-notes";
import { newDrink, reversedDrink } from "@/domain/day/drink-changes";
import { hydrationLiters } from "@/domain/day/drinks";
import type { DailyLog, DailyLogUpsert } from "@/domain/day/records";
import { unwrap } from "@/domain/replies";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { withQueue } from "../../../test/with-queue";
import { saveAppleHealthDays } from "../on-device/health";
import { flushOutbox } from "../sending/sender";

const DAY = "2026-05-01";
const mockServer: { day: DailyLog; counted: number } = { day: {}, counted: 0 };
jest.mock("@/data/server/endpoints/daily-logs", () => ({
  dailyLogs: {
    get: async () => ({ data: mockServer.day }),
    upsert: async (update: DailyLogUpsert) => {
      mockServer.day = { lifestyleMetrics: mockWithUpdate(mockServer.day.lifestyleMetrics, update) };
      return { data: mockServer.day };
    },
  },
}));
jest.mock("@/data/server/endpoints/integrations", () => ({
  integrations: { healthDay: async () => ({ data: { waterLiters: mockServer.counted } }) },
}));

const phone = withQueue();

test.each(["with a connection", "without one", "with the data on the phone"])(
  "deleting the day's last drink restores the health platform's water: %s",
  async (how) => {
    mockServer.day = {};
    if (how === "with the data on the phone") rememberStorageMode("local");
    const count = async (waterLiters: number) => {
      mockServer.counted = waterLiters;
      await saveAppleHealthDays([{ date: DAY, waterLiters }]);
    };
    const day = async () => unwrap(await dailyLogRepository.getDailyLog({ date: DAY }))?.lifestyleMetrics;
    const glass = newDrink({ id: "water", liters: 0.25 }, `${DAY}T09:00:00.000Z`);
    await count(0.6);
    await dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog: glass });
    expect(hydrationLiters(await day(), 0.6)).toBe(0.85);

    phone.setOnline(how !== "without one");
    await dailyLogRepository.upsertDailyLog({ date: DAY, drinkLog: reversedDrink(glass) });
    await count(1.1);
    phone.setOnline(true);
    await flushOutbox();
    expect(hydrationLiters(await day(), 2.3)).toBe(2.3);
  },
);
