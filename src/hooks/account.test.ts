import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useLeaveCoach } from "./account";

const platform = runningPlatform();

test.each([
  ["answer", "left"],
  ["request", "still coached"],
] as const)("a leaving whose %s gets lost: %s", async (drop, outcome) => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "jonas", password });
  await platform.control.fault({ method: "DELETE", path: "/users/me/coach", drop });
  const { result } = renderHook(() => useLeaveCoach(), { wrapper: withCache().wrapper });
  let met = "";
  await act(async () => {
    met = await result.current.mutateAsync("keep").then(
      () => "left",
      () => "still coached",
    );
  });
  expect(met).toBe(outcome);
});
