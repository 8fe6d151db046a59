import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { api } from "@/data/server/api";
import type { DirectoryUser } from "@/domain/staff/records";
import { toast } from "@/ui/notices/toast";
import { Text } from "@/ui/Text";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { useDirectory } from "../../directory/use-directory";
import { UserEditor } from "./UserEditor";

const MIA: DirectoryUser = { id: "mia", name: "Mia", email: "mia@example.com", role: "client", phone: "1" };

function edit(user: DirectoryUser | null) {
  const { wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Cache>
      <InApp>{children}</InApp>
    </Cache>
  );
  const onClose = jest.fn();
  const editor = (record: DirectoryUser | null, open = true) => (
    <UserEditor open={open} onClose={onClose} record={record} />
  );
  render(editor(user), { wrapper });
  return {
    onClose,
    show: (record: DirectoryUser | null, open?: boolean) => screen.rerender(editor(record, open)),
  };
}

const type = (label: string, text: string) => fireEvent.changeText(screen.getByLabelText(label), text);
const save = () => fireEvent.press(screen.getByRole("button", { name: "Save" }));
const isSaveOff = () => screen.getByRole("button", { name: "Save" }).props.accessibilityState?.disabled;

afterEach(() => jest.restoreAllMocks());

test("an edit sends what was changed, and a password only if it is long enough", async () => {
  const patch = jest.spyOn(api, "patch").mockResolvedValue({});
  const { onClose, show } = edit(MIA);
  type("User", "Mia Berger");
  show({ ...MIA, email: "berger@example.com" });
  expect(screen.getByLabelText("Email").props.value).toBe("berger@example.com");
  type("Reset Password", "1234567");
  expect(isSaveOff()).toBe(true);
  type("Reset Password", "12345678");
  save();
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(patch.mock.calls.map(([path, body]) => [path, body])).toEqual([
    ["/superadmin/users/mia", { name: "Mia Berger", account: { password: "12345678" } }],
  ]);
});

test("after a lost response a retry updates the created account with the latest input", async () => {
  jest.spyOn(toast, "error").mockReturnValue("");
  const stored: DirectoryUser[] = [];
  let isCut = true;
  const cut = () => Promise.reject(new TypeError("Network request failed"));
  jest
    .spyOn(api, "get")
    .mockImplementation((async () => (isCut && stored.length > 0 ? cut() : { data: [...stored] })) as never);
  const post = jest.spyOn(api, "post").mockImplementation((async () => {
    stored.push({ id: "new", email: "nora@example.com" });
    return cut();
  }) as never);
  const patch = jest.spyOn(api, "patch").mockResolvedValue({});
  const { onClose } = edit(null);
  type("User", "Nora");
  type("Email", "nora@example.com");
  type("Password", "first try");
  save();
  await waitFor(() => expect(toast.error).toHaveBeenCalled());
  isCut = false;
  type("Password", "second try");
  save();
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(post).toHaveBeenCalledTimes(1);
  expect(patch.mock.calls.map(([path, body]) => [path, body])).toEqual([
    [
      "/superadmin/users/new",
      { name: "Nora", email: "nora@example.com", role: "client", account: { password: "second try" } },
    ],
  ]);
});

function Users() {
  const { edit: open, editor } = useDirectory([MIA]);
  return (
    <>
      <Text onPress={() => open(MIA)}>Mia's row</Text>
      {editor ? <UserEditor key={editor.key} {...editor.props} /> : null}
    </>
  );
}

test("a late response doesn't close a form that was opened since", async () => {
  let answer: (reply: object) => void = () => undefined;
  jest.spyOn(api, "patch").mockReturnValue(new Promise((resolve) => (answer = resolve)) as never);
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <Users />
      </InApp>
    </Cache>,
  );
  const open = () => fireEvent.press(screen.getByText("Mia's row"));
  open();
  type("User", "Mia Berger");
  save();
  await waitFor(() => expect(api.patch).toHaveBeenCalled());
  fireEvent.press(screen.getByRole("button", { name: "Cancel" }));
  open();
  type("User", "Mia Huber");
  await act(async () => answer({}));
  expect(screen.getByLabelText("User").props.value).toBe("Mia Huber");
  expect(isSaveOff()).toBeFalsy();
});
