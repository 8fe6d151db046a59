import { act, fireEvent, render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { Modal } from "react-native";
import { queryKeys } from "@/data/server/query-keys";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withQueue } from "../../test/with-queue";
import { ExercisePickerSheet } from "./own-workouts/ExercisePickerSheet";
import { WorkoutSessionSheet } from "./session/WorkoutSessionSheet";

const mockBroken = () => {
  throw new Error("A record without a name");
};
jest.mock("./session/RunningSession", () => ({ RunningSession: () => mockBroken() }));
jest.mock("./library/picker/ExercisePicker", () => ({ ExercisePicker: () => mockBroken() }));

const phone = withQueue();
const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <phone.wrapper>{children}</phone.wrapper>
    </ThemeProvider>
  </I18nProvider>
);

const onClose = jest.fn();
const PAGES = {
  workout: <WorkoutSessionSheet open routine={{ id: "legs" }} onClose={onClose} onFinished={jest.fn()} />,
  "exercise picker": <ExercisePickerSheet open onClose={onClose} />,
};
const WAYS = {
  "“Close”": () => fireEvent.press(screen.getByText("Close")),
  "the back key": () => act(() => screen.UNSAFE_getByType(Modal).props.onRequestClose()),
};

test.each([
  ["workout", "“Close”"],
  ["workout", "the back key"],
  ["exercise picker", "“Close”"],
  ["exercise picker", "the back key"],
] as const)("a %s that fails to render can be left by %s without a question", async (page, way) => {
  jest.spyOn(console, "error").mockImplementation(() => undefined);
  onClose.mockClear();
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  render(PAGES[page], { wrapper });
  await screen.findByText("Something went wrong");
  WAYS[way]();
  expect(onClose).toHaveBeenCalledTimes(1);
});
