import { act, renderHook, waitFor } from "@testing-library/react-native";
import { authClient } from "@/data/server/auth-client";
import { unwrap } from "@/domain/replies";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { runningPlatform } from "../../test/running-platform";
import { withCache } from "../../test/with-cache";
import { useRecipes } from "./nutrition/library";
import { usePageForm, useRecordForm } from "./record-form";
import { useUpdateSaRecipe } from "./staff/catalogue";

const platform = runningPlatform();
const EMPTY = { title: "", description: "", servings: "" };

function useRecipeForm() {
  const list = useRecipes({ q: "Stew" });
  const [recipe] = unwrap(list.data)?.recipes ?? [];
  const read = recipe && {
    title: recipe.title ?? "",
    description: recipe.description ?? "",
    servings: String(recipe.servings ?? ""),
  };
  return { list, form: useRecordForm(read, EMPTY), update: useUpdateSaRecipe() };
}

test("typed fields stay, the others follow the record, and only the changes are sent", async () => {
  await platform.control.reset();
  await authClient.signIn.username({ username: "alex", password });
  const storedAs = (fields: object) => {
    const row = { id: "stew", title: "Stew", ...fields };
    return platform.control.putRecord({ table: "recipes", row });
  };
  const stored = async () => (await platform.control.records("recipes")).find(({ id }) => id === "stew");
  await storedAs({ description: "Slow", servings: 2 });

  const { result } = renderHook(useRecipeForm, { wrapper: withCache().wrapper });
  const fields = () => result.current.form.fields;
  act(() => result.current.form.change({ title: "Stew for friends" }));
  await waitFor(() =>
    expect(fields()).toEqual({ title: "Stew for friends", description: "Slow", servings: "2" }),
  );

  await storedAs({ description: "Slow and good", servings: 4 });
  act(() => void result.current.list.refetch());
  await waitFor(() =>
    expect(fields()).toEqual({ title: "Stew for friends", description: "Slow and good", servings: "4" }),
  );

  await storedAs({ description: "Slow and good", servings: 6 });
  const { changes } = result.current.form;
  await act(async () => void (await result.current.update.mutateAsync({ id: "stew", ...changes })));
  expect(await stored()).toMatchObject({ title: "Stew for friends", servings: 6 });

  // More was typed during the save.
  act(() => result.current.form.change({ title: "Stew for all" }));
  act(() => result.current.form.saved(changes));
  expect(fields().title).toBe("Stew for all");
  act(() => result.current.form.saved({ title: "Stew for all" }));
  await waitFor(() => expect(fields()).toMatchObject({ title: "Stew for friends", servings: "6" }));
  expect(result.current.form.changes).toEqual({});
});

test("fields preset by the form are sent, but don't count as typed", () => {
  const stored = { title: "Stew", status: "cancelled" };
  const { result } = renderHook(() => useRecordForm(stored, stored, { status: "scheduled" }));
  const said = () => [result.current.changes, result.current.isChanged];
  expect(said()).toEqual([{ status: "scheduled" }, false]);
  act(() => result.current.change({ title: "Soup" }));
  expect(said()).toEqual([{ title: "Soup", status: "scheduled" }, true]);
});

test("the input of a save that fails after the page was left returns to the form", async () => {
  const stored = { title: "Stew", description: "Slow", servings: "2" };
  const open = (page: string) => renderHook(() => usePageForm(page, stored, EMPTY)).result;
  const left = renderHook(() => usePageForm("recipe", stored, EMPTY));
  act(() => left.result.current.change({ description: "Slow and good" }));
  const { failed } = left.result.current;
  left.unmount();
  failed();
  expect(open("another").current.isChanged).toBe(false);
  const again = open("recipe");
  expect(again.current).toMatchObject({ fields: { description: "Slow and good" }, isChanged: true });

  // The input returns to only one form: if it is discarded there, it is gone.
  expect(open("recipe").current.isChanged).toBe(false);
  // The page was reopened before the response, and the field typed anew.
  act(() => again.current.change({ description: "Better" }));
  act(failed);
  expect(again.current.fields.description).toBe("Better");
});

test("so does input that an optimistic update had already shown in the record", () => {
  const stored = { title: "Stew", description: "Slow", servings: "2" };
  const page = renderHook((record: typeof stored) => usePageForm("at once", record, EMPTY), {
    initialProps: stored,
  });
  act(() => page.result.current.change({ title: "Soup" }));
  page.rerender({ ...stored, title: "Soup" });
  const { failed } = page.result.current;
  page.unmount();
  failed();
  const again = renderHook(() => usePageForm("at once", stored, EMPTY)).result;
  expect(again.current).toMatchObject({ changes: { title: "Soup" }, isChanged: true });
});

test("the input of a failed new record isn't mixed into one that was begun since", () => {
  const open = () => renderHook(() => usePageForm("report", null, EMPTY));
  const first = open();
  act(() => first.result.current.change({ title: "First", description: "Its picture" }));
  const { failed } = first.result.current;
  first.unmount();
  const second = open();
  act(() => second.result.current.change({ title: "Second" }));
  act(failed);
  expect(second.result.current.fields).toEqual({ ...EMPTY, title: "Second" });
  // The second save fails while its form is open, so only the first one's input returns later.
  act(() => second.result.current.failed());
  second.unmount();
  expect(open().result.current.fields).toEqual({ ...EMPTY, title: "First", description: "Its picture" });
  expect(open().result.current.fields).toEqual(EMPTY);
});
