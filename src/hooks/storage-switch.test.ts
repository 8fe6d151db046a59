import { QueryClient } from "@tanstack/react-query";
import { outboxCount } from "@/data/device/outbox";
import { setLocalDataOwner } from "@/data/device/records";
import { isLocalStorageMode } from "@/data/device/storage-mode";
import { switchServerDataToDevice } from "@/data/device/storage-move";
import { authClient } from "@/data/server/auth-client";
import { toIsoDate } from "@/domain/dates";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { mutateWithOutbox } from "./core/mutate-with-outbox";
import { hideWaitingEntries } from "./core/sender";
import { getDailyLog } from "./device/days";
import { resumeStorageMove } from "./storage-switch";

const platform = runningPlatform();

afterEach(hideWaitingEntries);

test("what is logged while a move to the device is broken off stands there after its end", async () => {
  await authClient.signIn.username({ username: "mia", password });
  const session = await authClient.getSession();
  await setLocalDataOwner(session.data?.user.id ?? "");
  const date = toIsoDate(new Date());
  const meals = async () => (await getDailyLog({ date })).data.mealLogs?.map(({ notes }) => notes) ?? [];

  await platform.control.fault({ path: "/programs", times: 1, status: 500 });
  await expect(switchServerDataToDevice()).rejects.toThrow();
  expect(isLocalStorageMode()).toBe(true);
  const before = await meals();
  expect(before).not.toHaveLength(0);
  await mutateWithOutbox("nutrition.log", {
    type: "MEAL_COMPLETED",
    payload: { mealName: "Late soup", date: `${date}T12:00:00.000Z` },
  });
  await resumeStorageMove(new QueryClient());
  expect(await meals()).toEqual([...before, "Late soup"]);
  expect(await outboxCount()).toBe(0);
});
