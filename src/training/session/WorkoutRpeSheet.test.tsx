import { fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { trainingRepository } from "@/hooks/training/workout-logs";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { sheetLayer } from "../../../test/fake-bottom-sheet";
import { withQueue } from "../../../test/with-queue";
import { WorkoutRpeSheet, type WorkoutRpeSheetProps } from "./WorkoutRpeSheet";

const phone = withQueue();
const told = { error: jest.spyOn(toast, "error"), success: jest.spyOn(toast, "success") };
const update = jest.spyOn(trainingRepository, "updateWorkoutLog");
const amend = jest.spyOn(trainingRepository, "amendQueuedWorkoutLog");
const onSaved = jest.fn();

beforeEach(() => {
  jest.clearAllMocks();
  Object.assign(sheetLayer, { ignoresRequests: false });
  for (const spy of Object.values(told)) spy.mockReturnValue("");
});

const wrapper = ({ children }: { children: ReactNode }) => (
  <I18nProvider>
    <ThemeProvider>
      <phone.wrapper>
        <SheetHost>{children}</SheetHost>
      </phone.wrapper>
    </ThemeProvider>
  </I18nProvider>
);
const sheet = (props: Partial<WorkoutRpeSheetProps>) => (
  <WorkoutRpeSheet open onClose={jest.fn()} onSaved={onSaved} {...props} />
);
const save = () => fireEvent.press(screen.getByText("Save and end workout"));
const note = () => screen.getByLabelText("Note (optional)");

test("a refused rating keeps level and note for a retry; the next workout begins with that level", async () => {
  const view = render(sheet({ logId: "w1" }), { wrapper });
  fireEvent.press(screen.getByLabelText("8"));
  fireEvent.changeText(note(), "  Knee felt fine ");
  update.mockRejectedValueOnce(new Error("No"));
  save();
  await waitFor(() => expect(told.error.mock.calls).toEqual([["Couldn't save your rating."]]));
  expect(note().props.value).toBe("  Knee felt fine ");

  update.mockResolvedValue({ id: "w1" });
  await waitFor(() => save());
  await waitFor(() =>
    expect(onSaved).toHaveBeenCalledWith({ rating: 8, stats: null, logId: "w1", offline: false }),
  );
  expect(update).toHaveBeenLastCalledWith("w1", { rating: 8, notes: "Knee felt fine" });

  view.rerender(sheet({ logId: "w2" }));
  fireEvent.changeText(note(), "   ");
  save();
  await waitFor(() => expect(update).toHaveBeenLastCalledWith("w2", { rating: 8 }));
});

test("leaving with a typed note needs a confirmation, and a discarded note isn't kept for the next workout", async () => {
  const onClose = jest.fn();
  const view = render(sheet({ logId: "w1", onClose }), { wrapper });
  fireEvent.press(screen.getByLabelText("8"));
  fireEvent.changeText(note(), "My knee hurts");
  fireEvent.press(screen.getByTestId("sheet backdrop"));
  expect(onClose).not.toHaveBeenCalled();
  fireEvent.press(await screen.findByRole("button", { name: "Discard" }));
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));

  view.rerender(sheet({ open: false, onClose }));
  view.rerender(sheet({ logId: "w2", onClose }));
  await waitFor(() => expect(note().props.value).toBe(""));
  expect(screen.getByLabelText("8")).toBeChecked();
});

test("with a coach, the note is labelled as one for the coach", () => {
  render(sheet({ hasCoach: true }), { wrapper });
  screen.getByLabelText("Note for your coach (optional)");
});

test.each([
  ["is added to a queued workout, without another notice", { outboxEntryId: "e1", offline: true }, 0],
  ["of a sent workout is queued, with a notice", { logId: "w1" }, 1],
])("without a connection a rating %s", async (_, props, notices) => {
  phone.setOnline(false);
  const queued = { offline: true, queued: true, outboxEntryId: "e2" };
  update.mockResolvedValue(queued);
  amend.mockResolvedValue(queued);
  render(sheet(props), { wrapper });
  save();
  await waitFor(() =>
    expect(onSaved).toHaveBeenCalledWith(expect.objectContaining({ rating: 5, offline: true })),
  );
  expect(told.success).toHaveBeenCalledTimes(notices);
});
