import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { isLocked } from "../../../test/is-locked";
import { withQueue } from "../../../test/with-queue";
import { ProfileDetails } from "./ProfileDetails";

const mockServer = { profile: {} as object, sent: [] as object[] };
jest.mock("@/data/server/endpoints/nutrition", () => ({
  nutrition: {
    profile: async () => ({ data: mockServer.profile }),
    upsertProfile: async (request: object) => void mockServer.sent.push(request),
  },
}));

const phone = withQueue();
const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const update = jest.spyOn(users, "updateMe");

const STORED = { heightCm: 168, weightKg: 62, goal: "lose", gender: "female", targetCalories: 2050 };

function show() {
  mockServer.profile = STORED;
  const { client, wrapper: Cache } = phone;
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { id: phone.owner, name: "Ann", phone: "123" });
  client.setQueryData([...queryKeys.nutritionProfile, phone.owner], { data: STORED });
  render(
    <Cache>
      <I18nProvider>
        <ThemeProvider>
          <ProfileDetails active onChangePassword={() => undefined} />
        </ThemeProvider>
      </I18nProvider>
    </Cache>,
  );
}
const edit = (label: string) => fireEvent.press(screen.getByText(label));
/** The field, not the dialog round it, which bears the same name. */
const field = (label: string) =>
  screen.UNSAFE_root.find(
    ({ type, props }) => String(type) === "TextInput" && props.accessibilityLabel === label,
  );
const type = (label: string, text: string) => fireEvent.changeText(field(label), text);
const save = () => fireEvent.press(screen.getByRole("button", { name: "Save" }));

test("saving locks and closes only the editor that it belongs to; a refusal keeps the input", async () => {
  let answer: (reply: object) => void = () => undefined;
  update.mockReturnValueOnce(new Promise((settle) => (answer = settle)) as never);
  show();
  edit("Name");
  type("Name", "Anna");
  save();
  await waitFor(() => expect(update).toHaveBeenCalledWith({ name: "Anna" }));
  expect(isLocked(field("Name"))).toBe(true);
  fireEvent.press(screen.getByRole("button", { name: "Cancel" }));
  edit("Phone");
  expect(isLocked(field("Phone"))).toBe(false);
  type("Phone", "");
  await act(async () => answer({}));
  await waitFor(() => expect(success).toHaveBeenCalledWith("Name saved"));
  expect(field("Phone")).toBeTruthy();
  // Disabled until the page has processed the response, too.
  await waitFor(() => expect(screen.getByRole("button", { name: "Save" })).toBeEnabled());

  update.mockRejectedValueOnce(Object.assign(new Error("phone: too short"), { status: 400 }));
  save();
  await waitFor(() => expect(error).toHaveBeenCalledWith("Couldn't save your profile."));
  expect(update).toHaveBeenLastCalledWith({ phone: "" });
  expect(field("Phone").props.value).toBe("");
  await waitFor(() => expect(isLocked(field("Phone"))).toBe(false));
});

test("a cleared field is sent as null, with the server's current values of the others, and old goals by their new names", async () => {
  show();
  expect(screen.getByText("Weight loss")).toBeTruthy();
  mockServer.profile = { ...STORED, targetCalories: 1900 };
  edit("Gender");
  fireEvent.press(screen.getByRole("radio", { name: "Not set" }));
  save();
  const request = { heightCm: 168, weightKg: 62, goal: "weightLoss", targetCalories: 1900, gender: null };
  await waitFor(() => expect(mockServer.sent).toEqual([request]));
});
