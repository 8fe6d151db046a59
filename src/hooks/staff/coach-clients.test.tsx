import { act, renderHook } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { queryKeys } from "@/data/server/query-keys";
import { RequestError } from "@/data/server/request-error";
import { withCache } from "../../../test/with-cache";
import { useRemoveCoachClient } from "./coach-clients";

test("a client whose removal was only not confirmed leaves the roster at the next try", async () => {
  jest.spyOn(api, "del").mockRejectedValue(new RequestError("Not found", { status: 404 }));
  const { client, wrapper } = withCache();
  client.setQueryData(queryKeys.coachClientsOverview, [{ id: "mia" }]);
  const { result } = renderHook(() => useRemoveCoachClient(), { wrapper });
  await act(async () => void (await result.current.mutateAsync({ coachId: "sara", clientId: "mia" })));
  expect(client.getQueryState(queryKeys.coachClientsOverview)?.isInvalidated).toBe(true);
});
