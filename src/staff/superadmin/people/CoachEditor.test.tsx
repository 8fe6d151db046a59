import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import type { DirectoryCoach } from "@/domain/staff/records";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { CoachEditor } from "./CoachEditor";

const COMPANY = { id: "northlight", name: "Northlight" };
const OWNER = { id: "1", name: "Sara", email: "sara@example.com", company: COMPANY, isCompanyOwner: true };

const show = async (record: DirectoryCoach) => {
  jest.spyOn(api, "get").mockResolvedValue({ data: [COMPANY] });
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <CoachEditor open onClose={() => undefined} record={record} />
      </InApp>
    </Cache>,
  );
  // The companies to choose from arrive.
  await act(() => new Promise((done) => setTimeout(done, 0)));
};
const choose = async (company: string) => {
  fireEvent.press(screen.getByRole("combobox", { name: "Company" }));
  fireEvent.press(await screen.findByRole("menuitem", { name: company }));
  // The menu closes first.
  await waitFor(() =>
    expect(screen.getByRole("combobox", { name: "Company" })).toHaveAccessibilityValue({ text: company }),
  );
};
const owner = () => screen.getByRole("checkbox");

afterEach(() => jest.restoreAllMocks());

test("“No company” ends the ownership, and choosing the company again restores it", async () => {
  await show(OWNER);
  await choose("No company");
  expect(owner()).not.toBeChecked();
  expect(owner()).toBeDisabled();
  await choose("Northlight");
  expect(owner()).toBeChecked();

  await choose("No company");
  const patch = jest.spyOn(api, "patch").mockResolvedValue({});
  await act(async () => void fireEvent.press(screen.getByRole("button", { name: "Save" })));
  await waitFor(() => expect(patch).toHaveBeenCalled());
  expect(patch.mock.lastCall?.[1]).toEqual({ companyId: null, isCompanyOwner: false });
});

test("an owner without a company, as in older records, can be corrected", async () => {
  await show({ ...OWNER, company: null });
  fireEvent.press(owner());
  expect(owner()).not.toBeChecked();
  expect(owner()).toBeDisabled();
});
