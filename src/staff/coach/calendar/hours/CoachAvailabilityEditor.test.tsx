import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { api } from "@/data/server/api";
import { InApp } from "../../../../../test/InApp";
import { withCache } from "../../../../../test/with-cache";
import { CoachAvailabilityEditor } from "./CoachAvailabilityEditor";

test("if the editor is closed while saving and that fails, the next opening restores the input", async () => {
  jest.spyOn(api, "get").mockResolvedValue({ data: [{ day: "monday", timeSlots: ["09:00-17:00"] }] });
  let refuse: (failure: Error) => void = () => undefined;
  jest.spyOn(api, "put").mockReturnValue(new Promise((_, fail) => (refuse = fail)));
  const { wrapper: Cache } = withCache();
  const editor = (open: boolean) => (
    <Cache>
      <InApp>
        <CoachAvailabilityEditor open={open} />
      </InApp>
    </Cache>
  );
  render(editor(true));
  const areWeekendsOpen = () => screen.getAllByRole("switch")[1]?.props.accessibilityState.checked;
  const [, weekend = screen.root] = await screen.findAllByRole("switch");
  fireEvent.press(weekend);
  expect(areWeekendsOpen()).toBe(true);
  fireEvent.press(screen.getByRole("button", { name: "Save" }));
  await waitFor(() => expect(api.put).toHaveBeenCalled());
  await act(async () => screen.rerender(editor(false)));
  // The unsaved hours show even before the response, as the next change sends the whole week.
  await act(async () => screen.rerender(editor(true)));
  expect(areWeekendsOpen()).toBe(true);
  await act(async () => screen.rerender(editor(false)));
  await act(async () => refuse(new Error("Not now")));
  await act(async () => screen.rerender(editor(true)));
  expect(areWeekendsOpen()).toBe(true);
});

test("saving the whole week keeps hours that were changed elsewhere meanwhile", async () => {
  const week = (hours: string) => ({ data: [{ day: "monday", timeSlots: [hours] }] });
  const read = jest.spyOn(api, "get").mockResolvedValue(week("09:00-17:00"));
  const write = jest.spyOn(api, "put").mockResolvedValue({});
  write.mockClear();
  const { wrapper: Cache } = withCache();
  render(
    <Cache>
      <InApp>
        <CoachAvailabilityEditor open />
      </InApp>
    </Cache>,
  );
  const [, weekend = screen.root] = await screen.findAllByRole("switch");
  fireEvent.press(weekend);
  read.mockResolvedValue(week("07:00-12:00"));
  await act(async () => void fireEvent.press(screen.getByRole("button", { name: "Save" })));
  const schedule = expect.arrayContaining([
    { day: "monday", timeSlots: ["07:00-12:00"] },
    { day: "sunday", timeSlots: ["09:00-17:00"] },
  ]);
  await waitFor(() => expect(write.mock.calls[0]?.[1]).toEqual({ schedule }));
});
