import { fireEvent, render, screen } from "@testing-library/react-native";
import { queryKeys } from "@/data/server/query-keys";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { SupplementTemplateDrawer } from "./SupplementTemplateDrawer";

test("a plan can be read while the list comes anew, and changed only once it is there", () => {
  const { client, wrapper: Cache } = withCache();
  client.setDefaultOptions({ queries: { enabled: false } });
  const drawer = (fetchStatus: "fetching" | "idle", ...names: string[]) => {
    const supplements = names.map((name) => ({ supplementId: name, supplement: { name } }));
    const list = { fetchStatus, isError: false, refetch: jest.fn() };
    const record = { id: "hard-weeks", name: "Hard weeks", supplements };
    return (
      <Cache>
        <InApp>
          <SupplementTemplateDrawer open record={record} list={list} onClose={() => undefined} />
        </InApp>
      </Cache>
    );
  };
  const { rerender } = render(drawer("fetching", "Zinc"));
  expect(screen.getByLabelText("Template name")).toHaveProp("value", "Hard weeks");
  expect(screen.getByLabelText("Template name")).toHaveProp("editable", false);
  for (const name of ["Zinc", "Add supplement", "Save"])
    expect(screen.getByRole("button", { name })).toBeDisabled();

  // Another window has added one.
  rerender(drawer("idle", "Zinc", "Iron"));
  fireEvent.press(screen.getByRole("button", { name: "Zinc" }));
  fireEvent.press(screen.getByText("Remove"));
  expect(screen.queryByText("Zinc")).toBeNull();
  expect(screen.getByText("Iron")).toBeTruthy();
  expect(screen.getByRole("button", { name: "Save" })).toBeEnabled();
});

test("a plan is put together from the list, which scrolls with the sheet", () => {
  const { client, wrapper: Cache } = withCache();
  client.setDefaultOptions({ queries: { staleTime: Number.POSITIVE_INFINITY } });
  const supplements = ["Zinc", "Iron"].map((name) => ({ id: name, name }));
  for (const scope of ["team", "catalog"]) {
    client.setQueryData(queryKeys.supplements({ scope, take: 200 }), { data: { supplements } });
  }
  const list = { fetchStatus: "idle", isError: false, refetch: jest.fn() } as const;
  render(
    <Cache>
      <InApp>
        <SupplementTemplateDrawer open record={null} list={list} onClose={() => undefined} />
      </InApp>
    </Cache>,
  );
  const add = () => fireEvent.press(screen.getByText("Add supplement"));
  add();
  fireEvent.press(screen.getByText("Zinc"));
  expect(screen.getByText("Before bed")).toBeTruthy();
  add();
  expect(screen.getByText("Iron")).toBeTruthy();
  const [close = screen.root] = screen.getAllByRole("button", { name: "Close" });
  fireEvent.press(close);
  expect(screen.getByText("Discard what you entered?")).toBeTruthy();
});
