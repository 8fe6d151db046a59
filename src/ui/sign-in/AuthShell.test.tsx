import { fireEvent, render, screen } from "@testing-library/react-native";
import { Keyboard, Text } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "../theme/ThemeProvider";
import { AuthShell } from "./AuthShell";

jest.unmock("@/ui/use-tap-guard");

test("a tap at the foot closes the keyboard, unless it was the second one on the page before", () => {
  const now = jest.spyOn(performance, "now").mockReturnValue(5000);
  const dismiss = jest.spyOn(Keyboard, "dismiss");
  render(
    <I18nProvider>
      <ThemeProvider>
        <AuthShell footer={<Text>Verify</Text>}>{null}</AuthShell>
      </ThemeProvider>
    </I18nProvider>,
  );
  const touchAt = (time: number) => {
    now.mockReturnValue(time);
    fireEvent(screen.getByText("Verify"), "touchEnd");
  };
  touchAt(5300);
  expect(dismiss).not.toHaveBeenCalled();
  touchAt(5500);
  expect(dismiss).toHaveBeenCalledTimes(1);
});
