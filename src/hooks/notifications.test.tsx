import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { asArray } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useDeleteNotifications, useNotifications } from "./notifications";

const platform = runningPlatform();

test("cleared notifications are gone at once, even if the list can't be fetched again", async () => {
  await authClient.signIn.username({ username: "jonas", password });
  const { wrapper } = withCache();
  const { result } = renderHook(() => ({ inbox: useNotifications(), remove: useDeleteNotifications() }), {
    wrapper,
  });
  const count = () => asArray(result.current.inbox.data).length;
  await waitFor(() => expect(count()).toBeGreaterThan(1));
  await platform.control.fault({ method: "GET", path: "/notifications", status: 503 });
  await act(() => result.current.remove.mutateAsync("all"));
  await waitFor(() => expect(count()).toBe(0));
});
