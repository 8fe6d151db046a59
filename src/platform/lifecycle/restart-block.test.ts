import { AppState } from "react-native";
import { openInAppBrowser } from "../in-app-browser";
import { isRestartBlocked } from "./restart-block";

jest.mock("expo-web-browser", () => ({ openBrowserAsync: jest.fn(async () => ({ type: "opened" })) }));

it("blocks a restart until a second after the return from a page that the app has opened", () => {
  jest.useFakeTimers();
  const listen = jest.spyOn(AppState, "addEventListener");
  openInAppBrowser("https://korvane.example/terms");
  const change = listen.mock.calls[0]?.[1] as (state: string) => void;
  change("background");
  jest.advanceTimersByTime(60_000);
  change("active");
  expect(isRestartBlocked()).toBe(true);
  jest.advanceTimersByTime(1000);
  expect(isRestartBlocked()).toBe(false);
});
