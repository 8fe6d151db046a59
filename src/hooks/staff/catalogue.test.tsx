import { renderHook, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { withCache } from "../../../test/with-cache";
import { useSaRecipes } from "./catalogue";

const recipes = Array.from({ length: 201 }, (_, index) => ({ id: `recipe-${index}` }));

test.each([
  ["in `data`", (page: object[]) => ({ data: { recipes: page, total: 201 } })],
  ["beside `data`", (page: object[]) => ({ data: { recipes: page }, total: 201 })],
  ["beside a bare list", (page: object[]) => ({ data: page, total: 201 })],
])("all recipes are fetched if their total is %s", async (_, replyWith) => {
  jest.spyOn(api, "get").mockImplementation(async (path) => {
    const limit = Number(new URLSearchParams(path.split("?")[1]).get("limit"));
    return replyWith(recipes.slice(0, limit));
  });
  const { result } = renderHook(() => useSaRecipes(false, { isWhole: true }), {
    wrapper: withCache().wrapper,
  });
  await waitFor(() => expect(result.current.rows).toHaveLength(201));
});
