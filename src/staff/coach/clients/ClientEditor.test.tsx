import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { api } from "@/data/server/api";
import type { CoachClient } from "@/domain/staff/records";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { ClientEditor } from "./ClientEditor";

const MIA: CoachClient = { id: "mia", name: "Mia", email: "mia@example.com", assignmentStatus: "active" };

function edit() {
  const { wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <InApp>{children}</InApp>
    </Cache>
  );
  const onClose = jest.fn();
  let opening = 1;
  const editor = (client: CoachClient, open = true) => (
    <ClientEditor key={opening} open={open} onClose={onClose} clientId="mia" client={client} />
  );
  render(editor(MIA), { wrapper });
  const show = (client: CoachClient, open?: boolean) => screen.rerender(editor(client, open));
  return {
    onClose,
    show,
    openAgain: () => {
      opening++;
      show(MIA);
    },
  };
}

const save = () => fireEvent.press(screen.getByRole("button", { name: "Save" }));

test("an edit sends only the changed field, and keeps changes made elsewhere meanwhile", async () => {
  const put = jest.spyOn(api, "put").mockResolvedValue({});
  const { onClose, show } = edit();
  fireEvent.changeText(screen.getByLabelText("Full name"), "Mia Berger");
  show({ ...MIA, phone: "0664", assignmentStatus: "paused" });
  save();
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(put.mock.calls.map(([path, body]) => [path, body])).toEqual([
    ["/clients/mia", { name: "Mia Berger" }],
  ]);
});

test("a refusal shows in the form that it belongs to, which stays open", async () => {
  const refusals: ((error: Error) => void)[] = [];
  jest.spyOn(api, "put").mockImplementation(() => new Promise((_, reject) => refusals.push(reject)));
  const told = jest.spyOn(toast, "error").mockReturnValue("");
  const refuse = (words: string) => act(async () => refusals.pop()?.(new Error(words)));
  const { onClose, show, openAgain } = edit();
  fireEvent.changeText(screen.getByLabelText("Full name"), "Mia Berger");
  save();
  await waitFor(() => expect(refusals).toHaveLength(1));
  await refuse("Somebody has this address");
  await screen.findByText("Somebody has this address");
  expect(onClose).not.toHaveBeenCalled();

  save();
  await waitFor(() => expect(screen.queryByText("Somebody has this address")).toBeNull());
  show(MIA, false);
  await refuse("Too late for the form");
  await waitFor(() => expect(told).toHaveBeenCalledWith("Too late for the form"));
  openAgain();
  expect(screen.queryByText("Too late for the form")).toBeNull();
});

test.each([
  ["Inactive", "inactive", "You will stop coaching Mia. They stay in your list as inactive"],
  ["Pending", "pending", "You will stop coaching Mia. They stay in your list as pending"],
])("setting the status to %s asks first, and “Cancel” keeps the input", async (label, sent, says) => {
  const put = jest.spyOn(api, "put").mockClear().mockResolvedValue({});
  const { onClose } = edit();
  fireEvent.changeText(screen.getByLabelText("Full name"), "Mia Berger");
  const status = () => screen.getByRole("combobox", { name: "Status" });
  fireEvent.press(status());
  fireEvent.press(await screen.findByText(label));
  await waitFor(() => expect(status()).toHaveAccessibilityValue({ text: label }));
  save();
  await screen.findByText(says, { exact: false });
  const [no = screen.root] = screen.getAllByRole("button", { name: "Cancel" });
  fireEvent.press(no);
  expect(screen.getByLabelText("Full name")).toHaveDisplayValue("Mia Berger");
  expect(put).not.toHaveBeenCalled();
  expect(onClose).not.toHaveBeenCalled();

  save();
  fireEvent.press(await screen.findByRole("button", { name: "Stop coaching" }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(put.mock.calls.at(-1)?.slice(0, 2)).toEqual(["/coach/clients/mia/assignment", { status: sent }]);
});
