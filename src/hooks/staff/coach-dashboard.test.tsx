import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useCreateCoachPackage } from "./coach-dashboard";

const platform = runningPlatform();

const typed = { name: "Spring", sessions: 4, price: 200, description: "Outdoors", isPopular: false };
const next = { ...typed, price: 180, description: "" };

test.each([
  { who: "the same form corrects it", form: 0, there: [next] },
  { who: "another form makes another one", form: 1, there: [typed, next] },
])("after the lost answer of a new package $who", async ({ form, there }) => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "sara", password });
  const cache = withCache();
  const forms = [0, 1].map(() => renderHook(() => useCreateCoachPackage(), cache).result);
  for (const method of ["POST", "GET"])
    await platform.control.fault({ method, path: "/coach/packages", drop: "response" });
  await act(() => expect(forms[0]?.current.mutateAsync(typed)).rejects.toThrow());
  await platform.control.clearFaults();

  await act(() => forms[form]?.current.mutateAsync(next));
  const packages = (await platform.control.records("coachPackages")) as { name?: string }[];
  expect(packages.filter(({ name }) => name === typed.name)).toEqual(
    there.map((one) => expect.objectContaining(one)),
  );
});
