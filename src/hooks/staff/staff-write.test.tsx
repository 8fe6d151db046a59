import { useQuery } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { withCache } from "../../../test/with-cache";
import { useStaffWrite } from "./staff-write";

test("the write resolves when its list has been refetched, or has failed to load", async () => {
  let stored = ["May"];
  let answer: (() => void) | undefined;
  const { wrapper } = withCache();
  const { result } = renderHook(
    () => ({
      list: useQuery({
        queryKey: ["bills"],
        // The write doesn't wait for the retry.
        retry: 1,
        retryDelay: 1000,
        queryFn: () => {
          const read = stored;
          return new Promise<string[]>((resolve, reject) => {
            answer = () => (read.includes("July") ? reject(new Error("No list")) : resolve(read));
          });
        },
      }),
      save: useStaffWrite({
        write: async (title: string) => {
          stored = [...stored, title];
        },
        refresh: [["bills"]],
      }),
    }),
    { wrapper },
  );
  const read = () => act(async () => answer?.());
  await read();
  await waitFor(() => expect(result.current.list.data).toEqual(["May"]));
  for (const [title, shown] of [
    ["June", ["May", "June"]],
    ["July", ["May", "June"]],
  ] as const) {
    act(() => result.current.save.mutate(title));
    await waitFor(() => expect(result.current.list.isFetching && result.current.save.isPending).toBe(true));
    await read();
    await waitFor(() => expect(result.current.save.isSuccess).toBe(true));
    expect(result.current.list).toMatchObject({ data: shown, isFetching: title === "July" });
  }
});
