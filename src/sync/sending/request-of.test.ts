import { writeLocalDataOwner } from "@/data/device/data-owner";
import { rememberStorageMode } from "@/data/device/storage-mode";
import { requestOf } from "./request-of";

test("a write isn't stored in the records of another account that has signed in meanwhile", async () => {
  const device = jest.fn(async () => "stored");
  const row = {
    send: jest.fn(),
    device,
    conflictKeys: () => [],
    refusal: "common.error",
    refresh: [],
  } as const;
  writeLocalDataOwner("ann");
  rememberStorageMode("local");
  const carryOut = await requestOf(row, {}, { owner: "ann" });
  writeLocalDataOwner("ben");
  await expect(carryOut()).rejects.toMatchObject({ status: 401 });
  expect(device).not.toHaveBeenCalled();
  writeLocalDataOwner("ann");
  expect(await carryOut()).toBe("stored");
});
