import { act, renderHook } from "@testing-library/react-native";
import { listOutbox } from "@/data/device/outbox";
import { dailyLogs } from "@/data/server/endpoints/daily-logs";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { mutateOnceWhole } from "@/hooks/core/mutate-with-outbox";
import * as session from "@/hooks/session";
import { InApp } from "../../test/InApp";
import { withQueue } from "../../test/with-queue";
import { useSignOut } from "./use-sign-out";

jest.mock("./navigation", () => ({ resetToRoute: () => undefined }));

const phone = withQueue();

test("a dish that is still joining the library is sent before its owner leaves", async () => {
  const log = jest.spyOn(nutrition, "log").mockResolvedValue({ data: { id: "stew" } });
  jest.spyOn(dailyLogs, "get").mockResolvedValue({ data: null });
  let left: unknown;
  jest.spyOn(session, "endSession").mockImplementation(async () => {
    left = await listOutbox();
  });
  const { wrapper: Cache } = phone;
  const { result } = renderHook(() => useSignOut(), {
    wrapper: ({ children }) => (
      <Cache>
        <InApp>{children}</InApp>
      </Cache>
    ),
  });
  const stew = (foodId?: string) =>
    ({ type: "MEAL_COMPLETED", payload: { mealName: "Stew", foodId } }) as const;
  const joining = new Promise<ReturnType<typeof stew>>((done) =>
    setTimeout(() => done(stew("food-stew")), 300),
  );
  void mutateOnceWhole("nutrition.log", stew(), joining);
  await act(() => result.current.signOut());
  expect(left).toEqual([]);
  expect(log).toHaveBeenCalledWith(stew("food-stew"), expect.anything());
});
