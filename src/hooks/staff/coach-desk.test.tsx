import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useCreateCoachPackage } from "./coach-desk";

const platform = runningPlatform();

test("a package that is corrected after a lost answer, in whichever form, is there once, as it was saved last", async () => {
  await authClient.signIn.username({ username: "sara", password });
  const cache = withCache();
  const [form, anotherForm] = [1, 2].map(() => renderHook(() => useCreateCoachPackage(), cache).result);
  const typed = { name: "Spring", sessions: 4, price: 200, description: "Outdoors", isPopular: false };
  for (const method of ["POST", "GET"])
    await platform.control.fault({ method, path: "/coach/packages", drop: "answer" });
  await act(() => expect(form?.current.mutateAsync(typed)).rejects.toThrow());
  await platform.control.clearFaults();

  const corrected = { ...typed, price: 180, description: "" };
  await act(() => anotherForm?.current.mutateAsync(corrected));
  const packages = (await platform.control.records("coachPackages")) as { name?: string }[];
  expect(packages.filter(({ name }) => name === "Spring")).toEqual([expect.objectContaining(corrected)]);
});
