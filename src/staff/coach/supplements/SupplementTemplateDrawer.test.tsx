import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { SupplementTemplate } from "@/domain/nutrition/records";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { SupplementTemplateDrawer } from "./SupplementTemplateDrawer";

test("saving a plan keeps changes from another window", async () => {
  const planned = (id: string, fields: object = {}) => ({
    supplementId: id,
    supplement: { id, name: id },
    ...fields,
  });
  const read = {
    id: "hard",
    name: "Hard weeks",
    supplements: ["Zinc", "Iron", "Whey"].map((id) => planned(id)),
  };
  let stored: SupplementTemplate = read;
  jest.spyOn(plans, "supplementTemplates").mockImplementation(async () => [stored]);
  const update = jest.spyOn(plans, "updateSupplementTemplate").mockImplementation(async (_id, sent) => {
    stored = { ...stored, ...sent };
  });
  const { client, wrapper: Cache } = withCache();
  client.setDefaultOptions({ queries: { enabled: false } });
  const close = jest.fn();
  const drawer = (record: SupplementTemplate) => (
    <Cache>
      <InApp>
        <SupplementTemplateDrawer open record={record} onClose={close} />
      </InApp>
    </Cache>
  );
  const { rerender } = render(drawer(read));
  const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));
  fireEvent.changeText(screen.getByLabelText("Template name"), "Harder weeks");
  press("Zinc");
  fireEvent.changeText(screen.getByLabelText("Dose"), "25 mg");
  press("Whey");
  press("Remove");

  // In another window one is added, one is removed, and a third gets a note. The form gets only a part of that.
  stored = { ...read, supplements: [planned("Zinc"), planned("Whey"), planned("Omega")] };
  rerender(drawer(stored));
  for (const gone of ["Iron", "Whey"]) expect(screen.queryByText(gone)).toBeNull();
  expect(screen.getByText("Omega")).toBeTruthy();
  stored = {
    ...stored,
    description: "Before a race",
    supplements: [planned("Zinc", { notes: "late" }), planned("Omega"), planned("Creatine")],
  };

  // After a lost response the retry sends the same.
  update.mockImplementationOnce(async (_id, sent) => {
    stored = { ...stored, ...sent };
    throw new Error("network");
  });
  press("Save");
  await waitFor(() => expect(screen.getByRole("button", { name: "Save" })).toBeEnabled());
  expect(close).not.toHaveBeenCalled();
  press("Save");
  await waitFor(() => expect(close).toHaveBeenCalled());
  const as = (supplementId: string, fields: object = {}) => ({
    supplementId,
    dosage: null,
    timing: "anytime",
    notes: null,
    ...fields,
  });
  expect(stored).toEqual({
    id: "hard",
    name: "Harder weeks",
    description: "Before a race",
    supplements: [as("Zinc", { dosage: "25 mg", notes: "late" }), as("Omega"), as("Creatine")],
  });
});

test("a plan is put together from the list, which scrolls with the sheet", () => {
  const { client, wrapper: Cache } = withCache();
  client.setDefaultOptions({ queries: { staleTime: Number.POSITIVE_INFINITY } });
  const supplements = ["Zinc", "Iron"].map((name) => ({ id: name, name }));
  for (const scope of ["team", "catalog"]) {
    client.setQueryData(queryKeys.supplements({ scope, take: 200 }), { data: { supplements } });
  }
  render(
    <Cache>
      <InApp>
        <SupplementTemplateDrawer open record={null} onClose={() => undefined} />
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
