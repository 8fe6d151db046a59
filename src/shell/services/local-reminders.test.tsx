import { render, waitFor } from "@testing-library/react-native";
import * as Notifications from "expo-notifications";
import { I18nProvider } from "@/i18n/provider";
import { emitAppEvent } from "@/platform/events";
import { channelOf } from "../../../test/fake-notifications";
import { LocalReminderSync } from "./push-services";

const expectScheduled = (ids: string[]) =>
  waitFor(async () => {
    const scheduled = await Notifications.getAllScheduledNotificationsAsync();
    expect(scheduled.map(({ identifier }) => identifier)).toEqual(ids);
  });
const reminders = (topics: Record<string, boolean>) => (
  <I18nProvider>
    <LocalReminderSync topics={topics} />
  </I18nProvider>
);

test("reminders follow the chosen topics, from the moment when the phone allows them", async () => {
  const permission = jest.spyOn(Notifications, "getPermissionsAsync");
  permission.mockResolvedValue({ status: "undetermined" } as never);
  const { rerender } = render(reminders({ meal_reminders: true, workout_reminder: true }));
  await waitFor(() => expect(permission).toHaveBeenCalled());
  await expectScheduled([]);

  permission.mockResolvedValue({ status: "granted" } as never);
  emitAppEvent("focus");
  await expectScheduled([1201, 1202, 1203, 1301].map((id) => `korvane-reminder-${id}`));
  expect(channelOf("korvane-reminder-1201")).toBe("Korvane");

  await Notifications.scheduleNotificationAsync({ identifier: "another", content: {}, trigger: null });
  rerender(reminders({ meal_reminders: false, workout_reminder: false }));
  await expectScheduled(["another"]);
});
