import NetInfo from "@react-native-community/netinfo";
import { AppState } from "react-native";
import { subscribeToVisibility } from "./lifecycle/visibility";
import { currentlyOnline, subscribeToNetwork } from "./network";

const report = jest.mocked(NetInfo.addEventListener).mock.calls[0]?.[0] as (state: object) => void;

it("reports only changes, and counts as online until the device reports otherwise", async () => {
  const heard: boolean[] = [];
  const unsubscribe = subscribeToNetwork((online) => heard.push(online));
  expect(currentlyOnline()).toBe(true);
  report({ isConnected: true, isInternetReachable: null });
  report({ isConnected: true, isInternetReachable: false });
  report({ isConnected: false, isInternetReachable: false });
  report({ isConnected: true, isInternetReachable: true });
  expect(heard).toEqual([false, true]);

  unsubscribe();
  report({ isConnected: false });
  expect(heard).toEqual([false, true]);
});

it("the app counts as hidden in every state but 'active'", () => {
  const listen = jest.spyOn(AppState, "addEventListener");
  const heard: string[] = [];
  subscribeToVisibility((visibility) => heard.push(visibility));
  const change = listen.mock.calls[0]?.[1] as (state: string) => void;
  for (const state of ["inactive", "background", "active"]) change(state);
  expect(heard).toEqual(["hidden", "hidden", "visible"]);
});
