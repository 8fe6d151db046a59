import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { changePassword } from "@/auth/auth-service";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { ChangePasswordForm } from "./ChangePasswordForm";

jest.mock("@/auth/auth-service", () => ({ changePassword: jest.fn() }));

const REFUSAL = { code: "INVALID_PASSWORD", status: 400 };

test.each([
  { kind: "success", text: "Password updated" },
  { kind: "error", text: "Invalid username/email or password." },
] as const)("after the form was closed, its $kind is shown in a notice", async ({ kind, text }) => {
  let answer: () => void = () => undefined;
  const sent = new Promise<void>((accept, refuse) => {
    answer = () => (kind === "success" ? accept() : refuse(REFUSAL));
  });
  jest.mocked(changePassword).mockReturnValueOnce(sent);
  const told = jest.spyOn(toast, kind).mockReturnValue("");
  const form = render(
    <I18nProvider>
      <ThemeProvider>
        <ChangePasswordForm onBack={() => undefined} onSuccess={() => undefined} />
      </ThemeProvider>
    </I18nProvider>,
  );
  const type = (label: string, password: string) =>
    fireEvent.changeText(screen.getByLabelText(label), password);
  type("Current password", "korvane-demo");
  type("New password", "much better");
  type("Confirm new password", "much better");
  fireEvent.press(screen.getByRole("button", { name: "Update password" }));
  form.unmount();
  await act(async () => answer());
  await waitFor(() => expect(told).toHaveBeenCalledWith(text));
});
