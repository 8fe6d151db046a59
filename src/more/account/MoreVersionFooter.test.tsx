import { act, fireEvent, render, screen } from "@testing-library/react-native";
import * as outbox from "@/data/device/outbox";
import { I18nProvider } from "@/i18n/provider";
import * as device from "@/platform/device-info";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { MoreVersionFooter } from "./MoreVersionFooter";

test("the fifth press shows the length of the outbox, and further ones don't update it", async () => {
  jest.spyOn(device, "appVersion").mockReturnValue("2.1.0");
  jest.spyOn(device, "appBuild").mockReturnValue("73");
  const count = jest.spyOn(outbox, "outboxCount").mockResolvedValueOnce(3).mockResolvedValue(0);
  render(
    <I18nProvider>
      <ThemeProvider>
        <MoreVersionFooter />
      </ThemeProvider>
    </I18nProvider>,
  );
  const press = async (times: number) => {
    for (let pressed = 0; pressed < times; pressed++)
      await act(async () => fireEvent.press(screen.getByText("Korvane · v2.1.0 (73)")));
  };
  await press(4);
  expect(screen.queryByText(/^Outbox/)).toBeNull();
  await press(1);
  expect(await screen.findByText("Outbox: 3 pending")).toBeTruthy();
  await press(5);
  expect(screen.getByText("Outbox: 3 pending")).toBeTruthy();
  expect(count).toHaveBeenCalledTimes(1);
});
