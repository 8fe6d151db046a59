import { act, renderHook } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useCreateRecipe } from "../nutrition/library";
import { makeOnce } from "./lost-answers";

const platform = runningPlatform();
const SOUP = { title: "Lentil soup", calories: 320 };

beforeEach(async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "jonas", password });
});

/** Opens a form each time, fills it in and sends it. */
function kitchen() {
  const { client, wrapper } = withCache();
  const create = async (recipe: typeof SOUP) => {
    const { result, unmount } = renderHook(() => useCreateRecipe(), { wrapper });
    let outcome = "";
    await act(async () => {
      outcome = await result.current.mutateAsync(recipe).then(
        () => "made",
        () => "failed",
      );
    });
    unmount();
    return outcome;
  };
  return { client, create };
}

const stored = async ({ title }: typeof SOUP) =>
  (await platform.control.records("recipes")).filter((row) => "title" in row && row.title === title).length;
const lose = (method: string, times?: number) =>
  platform.control.fault({ method, path: "/recipes", drop: "answer", times });

test("a record whose answer gets lost counts as made; made again on purpose, it is another one", async () => {
  const { create } = kitchen();
  await lose("POST", 1);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 2]);
});

test("when the list can't be read either, the next try begins with it", async () => {
  const { client, create } = kitchen();
  client.setQueryData(queryKeys.recipes({ scope: "coach", q: SOUP.title }), { data: { recipes: [] } });
  await lose("POST", 1);
  await lose("GET");
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 1]);
  // Nobody knows whether it is there: nothing goes out.
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 1]);
  await platform.control.clearFaults();
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
});

test("what never arrived is sent again", async () => {
  const { create } = kitchen();
  await platform.control.fault({ method: "POST", path: "/recipes", drop: "request", times: 1 });
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["failed", 0]);
  expect([await create(SOUP), await stored(SOUP)]).toEqual(["made", 1]);
});

test("what arrived is not made again after something else was", async () => {
  const { client } = withCache();
  const bills: { id: string; title: string }[] = [];
  let isCut = false;
  const overTheNetwork = async <Answer,>(answer: Answer) => {
    if (isCut) throw new TypeError("Network request failed");
    return answer;
  };
  const bill = (title: string) =>
    makeOnce(
      client,
      {
        list: () => ({ queryKey: ["bills"], read: () => overTheNetwork([...bills]) }),
        same: (record: { title: string }, sent) => record.title === sent,
      },
      title,
      () => {
        isCut ||= title === "May";
        return overTheNetwork(bills.push({ id: String(bills.length), title }));
      },
    );
  await expect(bill("May")).rejects.toThrow();
  isCut = false;
  await bill("June");
  await bill("May");
  expect(bills.map(({ title }) => title)).toEqual(["May", "June"]);
});
