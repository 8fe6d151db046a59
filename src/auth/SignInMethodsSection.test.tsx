import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { nextGoogleChoice } from "../../test/fake-google";
import { SignInMethodsSection } from "./SignInMethodsSection";

let linked: () => Response | Promise<Response>;
let linking: () => Response;
globalThis.fetch = (async (address: string | URL) => {
  const { pathname } = new URL(String(address));
  if (pathname.endsWith("/list-accounts")) return linked();
  return pathname.endsWith("/link-social") ? linking() : Response.json(null);
}) as typeof fetch;

const accounts = (...ids: string[]) =>
  Response.json(ids.map((providerId) => ({ id: providerId, providerId, accountId: providerId })));
const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const link = () => screen.getByRole("button", { name: "Link, Google" });
const open = () => render(<SignInMethodsSection />, { wrapper: Providers });
const Providers = ({ children }: { children: React.ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>{children}</ThemeProvider>
  </I18nProvider>
);

beforeEach(() => {
  linked = () => accounts("credential");
  linking = () => Response.json({ status: true });
  nextGoogleChoice({ type: "success", data: { idToken: "token" } });
  jest.clearAllMocks();
});

it("enables linking once the accounts are loaded, and offers no button for a linked one", async () => {
  open();
  expect(link()).toBeDisabled();
  await waitFor(() => expect(link()).toBeEnabled());
  linked = () => accounts("credential", "google");
  fireEvent.press(link());
  await screen.findByText("Linked");
  expect(success).toHaveBeenCalledWith("Google linked to your account");
  expect(screen.queryByRole("button")).toBeNull();
});

it.each([
  ["ACCOUNT_ALREADY_LINKED_TO_DIFFERENT_USER", /^This Google account already belongs to another/],
  ["LINKING_DIFFERENT_EMAILS_NOT_ALLOWED", /^The server does not allow linking yet/],
  ["ANYTHING", "Could not link Google. Try again."],
])("says why it can't be linked: %s", async (code, text) => {
  linked = () => Promise.reject(new Error("Network request failed"));
  linking = () => Response.json({ code, message: "No" }, { status: 400 });
  open();
  await waitFor(() => expect(link()).toBeEnabled());
  fireEvent.press(link());
  await waitFor(() => expect(error).toHaveBeenCalledWith(expect.stringMatching(text)));
  await waitFor(() => expect(link()).toBeEnabled());
});

it("shows no message after cancelling", async () => {
  open();
  await waitFor(() => expect(link()).toBeEnabled());
  nextGoogleChoice({ type: "cancelled" });
  fireEvent.press(link());
  expect(link()).toBeDisabled();
  await waitFor(() => expect(link()).toBeEnabled());
  expect([success.mock.calls, error.mock.calls]).toEqual([[], []]);
});
