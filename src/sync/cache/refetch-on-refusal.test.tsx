import { act, renderHook, waitFor } from "@testing-library/react-native";
import { RequestError } from "@/data/server/request-error";
import { useRead } from "@/hooks/core/read";
import { withCache } from "../../../test/with-cache";
import { refetchOnRefusal } from "./refetch-on-refusal";

const LIST = ["clients"];

/** A page about a person from a list, with one query of its own. The test answers the requests. */
function page() {
  const asked: Record<string, ((outcome: string | Error) => void)[]> = { list: [], day: [] };
  const read = (name: string) => () =>
    new Promise<string>((resolve, reject) => {
      asked[name]?.push((outcome) => (typeof outcome === "string" ? resolve(outcome) : reject(outcome)));
    });
  const { client, wrapper } = withCache();
  refetchOnRefusal(client, LIST);
  const { result } = renderHook(
    () => ({ list: useRead([...LIST, "first"], read("list")), day: useRead(["day"], read("day")) }),
    { wrapper },
  );
  return {
    result,
    answer: (name: string, outcome: string | Error) => act(async () => asked[name]?.at(-1)?.(outcome)),
    listsRead: () => asked.list?.length,
  };
}

const refused = (status: number) => new RequestError("Refused", { status });

test.each([403, 404])(
  "after a %i the list is refetched once, and only then does the query fail",
  async (status) => {
    const { result, answer, listsRead } = page();
    await answer("list", "with Mia");
    await answer("day", refused(status));
    await waitFor(() => expect(listsRead()).toBe(2));
    expect(result.current.day.status).toBe("pending");
    await answer("list", "without Mia");
    await waitFor(() => expect(result.current.day.status).toBe("error"));
    expect([listsRead(), result.current.list.data]).toEqual([2, "without Mia"]);
  },
);

test("repeated refusals of a query refetch the list only once", async () => {
  const { result, answer, listsRead } = page();
  await answer("list", "with Mia");
  await answer("day", refused(403));
  await waitFor(() => expect(listsRead()).toBe(2));
  await answer("list", "with Mia");
  await waitFor(() => expect(result.current.day.status).toBe("error"));
  void result.current.day.refetch();
  await waitFor(() => expect(result.current.day.fetchStatus).toBe("fetching"));
  await answer("day", refused(403));
  await waitFor(() => expect(result.current.day.fetchStatus).toBe("idle"));
  expect(listsRead()).toBe(2);
});

test("neither a network error nor a refusal of the list itself refetches the list", async () => {
  const { result, answer, listsRead } = page();
  await answer("list", refused(403));
  await answer("day", new Error("Network request failed"));
  await waitFor(() => {
    const { list, day } = result.current;
    expect([list.status, day.status]).toEqual(["error", "error"]);
  });
  expect(listsRead()).toBe(1);
});
