import { QueryObserver } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useLeaveCoach, useSaveOnboardingSteps, useUpdateMe } from "./account";

const platform = runningPlatform();

test.each([
  ["response", "left"],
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

test("a changed detail stands in the profile before that is read again; of the topics only some are sent", async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "jonas", password });
  const { client, wrapper } = withCache();
  const notificationTopics = { meals: true, water: true };
  client.setQueryData(queryKeys.me, { data: { id: "user-jonas", phone: "1", notificationTopics } });
  const { result } = renderHook(() => useUpdateMe(), { wrapper });
  await act(() => result.current.mutateAsync({ phone: "2", notificationTopics: { water: false } }));
  expect(client.getQueryData(queryKeys.me)).toMatchObject({ data: { phone: "2", notificationTopics } });
});

test("a newcomer's answers go one after another, and the profile is read again once they are all there", async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "emma", password });
  const { client, wrapper } = withCache();
  const stop = new QueryObserver(client, { queryKey: queryKeys.me, queryFn: () => users.me() }).subscribe(
    () => undefined,
  );
  await waitFor(() => expect(client.getQueryData(queryKeys.me)).toBeDefined());
  const { result } = renderHook(() => useSaveOnboardingSteps(), { wrapper });
  await platform.control.clearRequests();
  // The next question doesn't wait for the profile.
  await platform.control.fault({ path: "/users/me", hold: true });
  await act(() =>
    result.current.mutateAsync([
      { step: "training", answers: { level: "beginner" } },
      { step: "food", answers: { mealsPerDay: 3 } },
      { step: "coach", answers: { hasCoach: false } },
    ]),
  );
  expect(client.getQueryData(queryKeys.me)).toMatchObject({ onboardingStep: "storage" });
  await platform.control.clearFaults();
  await waitFor(async () => {
    const asked = (await platform.control.requests()).map(({ method, path }) => `${method} ${path}`);
    expect(asked.filter((request) => /onboarding|users/.test(request))).toEqual([
      ...Array(3).fill("PATCH /onboarding"),
      "GET /users/me",
    ]);
  });
  stop();
});
