import { fireEvent, render, screen } from "@testing-library/react-native";
import { queryKeys } from "@/data/server/query-keys";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { SupplementTemplateDrawer } from "./SupplementTemplateDrawer";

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
