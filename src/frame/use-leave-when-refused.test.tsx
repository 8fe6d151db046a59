import { GoogleSignin } from "@react-native-google-signin/google-signin";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { rememberSessionUserId } from "@/data/device/last-user";
import { IDENTITY_QUERY_OPTIONS, isIdentityUnreachable } from "@/data/device/offline-session";
import { setLocalDataOwner } from "@/data/device/records";
import { authClient } from "@/data/server/auth-client";
import { unwrap } from "@/domain/replies";
import { useDeleteMe } from "@/hooks/delete-account";
import { useMe } from "@/hooks/me";
import * as session from "@/hooks/session";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { resetToEntry } from "./navigation";
import { useLeaveWhenRefused } from "./use-leave-when-refused";
import { useExit } from "./use-sign-out";

jest.mock("./navigation", () => ({ resetToEntry: jest.fn() }));
const led = jest.mocked(resetToEntry);
const platform = runningPlatform();
beforeEach(() => led.mockReset());
afterEach(() => jest.restoreAllMocks());

function useHome() {
  const { data, error, refetch } = useMe(IDENTITY_QUERY_OPTIONS);
  useLeaveWhenRefused(Boolean(error) && !isIdentityUnreachable(error));
  return {
    name: unwrap(data)?.name,
    error,
    refetch,
    exit: useExit(),
    deletion: useDeleteMe({ onSuccess: resetToEntry }),
  };
}

async function atHome() {
  await platform.control.reset();
  await authClient.signIn.username({ username: "mia", password });
  rememberSessionUserId("user-mia");
  await setLocalDataOwner("user-mia");
  const { result } = renderHook(useHome, { wrapper: withCache().wrapper });
  await waitFor(() => expect(result.current.name).toBe("Mia Berger"));
  return result;
}

type Home = ReturnType<typeof useHome>;

test.each([
  ["signs out", ({ exit }: Home) => exit()],
  ["deletes their account", ({ deletion }: Home) => deletion.mutateAsync()],
])("a user who %s gets to the entry only when that is done", async (_what, leave) => {
  const home = await atHome();
  let isDone = false;
  const forget = jest.spyOn(GoogleSignin, "signOut").mockImplementation(async () => {
    await new Promise((resolve) => setTimeout(resolve, 1000));
    isDone = true;
    return null;
  });
  const wasDone: boolean[] = [];
  led.mockImplementation(() => void wasDone.push(isDone));
  const leaving = leave(home.current);
  await waitFor(() => expect(forget).toHaveBeenCalled());
  await act(async () => void (await home.current.refetch()));
  await waitFor(() => expect(home.current.error).toBeTruthy());
  await act(async () => void (await leaving));
  expect(wasDone[0]).toBe(true);
});

test("a sign-out doesn't wait for ever for that of the phone's account", async () => {
  const home = await atHome();
  jest.spyOn(GoogleSignin, "signOut").mockReturnValue(new Promise(() => undefined));
  await act(() => home.current.exit());
  expect(led).toHaveBeenCalled();
});

test("if a sign-out fails, the entry opens after a timeout", async () => {
  jest.useFakeTimers();
  jest.spyOn(session, "leaveEndedSession").mockResolvedValue(false);
  renderHook(() => useLeaveWhenRefused(true), { wrapper: withCache().wrapper });
  await act(() => jest.advanceTimersByTimeAsync(15_000));
  expect(led).not.toHaveBeenCalled();
  await act(() => jest.advanceTimersByTimeAsync(10_000));
  expect(led).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test("the entry opens when the session has ended, even after a try to delete the account", async () => {
  const home = await atHome();
  await platform.control.endSessions("mia");
  await act(() => home.current.deletion.mutateAsync().catch(() => undefined));
  await act(async () => void (await home.current.refetch()));
  await waitFor(() => expect(led).toHaveBeenCalled());
});
