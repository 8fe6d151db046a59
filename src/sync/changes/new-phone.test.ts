import { writeLocalDataOwner } from "@/data/device/data-owner";
import { listOutbox } from "@/data/device/outbox";
import { createStore, set } from "@/data/device/stores";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { findArrived } from "./record-ids";

jest.mock("expo-application", () => ({ getAndroidId: () => "new phone" }));

test("entries copied from an old phone are deduplicated, since that may have sent them", async () => {
  const made = "2026-05-01T08:00:00.000Z";
  const entry = { id: "outbox-1", ownerId: "ann", type: "nutrition.log", body: {}, createdAt: made };
  writeLocalDataOwner("ann");
  writeDeviceItem("korvane.outboxPhone", "old phone");
  await set("queue", [entry], createStore("korvane-offline-outbox", "v1"));

  const [waiting] = await listOutbox();
  const coffees = [
    { id: "the day before's", createdAt: "2026-04-30T08:00:00.000Z" },
    { id: "this one", createdAt: "2026-05-01T08:05:00.000Z" },
  ];
  expect(findArrived(coffees.slice(0, 1), waiting!, () => true)).toBeUndefined();
  expect(findArrived(coffees, waiting!, () => true)?.id).toBe("this one");
});
