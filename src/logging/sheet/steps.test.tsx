import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { readRecentActivityIds } from "@/data/device/recent-activities";
import { queryKeys } from "@/data/server/query-keys";
import { findActivityById } from "@/domain/day/activities";
import type { DailyLog, DailyLogUpsert } from "@/domain/day/records";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { I18nProvider } from "@/i18n/provider";
import { today } from "@/platform/today";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { ActivityLogBody } from "./ActivityLogBody";
import { FeelSheetBody } from "./FeelSheetBody";

let mockOnline = true;
jest.mock("@/platform/lifecycle/device-signals", () => ({ isDeviceOnline: () => mockOnline }));

const read = jest.spyOn(dailyLogRepository, "getDailyLog");
const write = jest.spyOn(dailyLogRepository, "upsertDailyLog");
const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const QUEUED = { offline: true, queued: true, outboxEntryId: "1" };

beforeEach(() => {
  mockOnline = true;
  read.mockReset().mockResolvedValue({ data: null });
  write.mockReset().mockResolvedValue({ data: {} });
  success.mockClear();
  error.mockClear();
});

function show(step: ReactElement) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData([...queryKeys.nutritionProfile, "mia"], { data: { weightKg: "82.4" } });
  render(
    <QueryClientProvider client={client}>
      <I18nProvider>
        <ThemeProvider>{step}</ThemeProvider>
      </I18nProvider>
    </QueryClientProvider>,
  );
}
const press = (label: string) => fireEvent.press(screen.getByText(label));
const save = async () => {
  fireEvent.press(await screen.findByText("Save"));
  await waitFor(() => expect(success.mock.calls.length + error.mock.calls.length).toBe(1));
};
const sent = (): DailyLogUpsert | undefined => write.mock.lastCall?.[0];
const checked = () =>
  screen.getAllByRole("radio").findIndex(({ props }) => props.accessibilityState?.checked === true);

describe("the mood", () => {
  const onSaved = jest.fn();
  beforeEach(() => onSaved.mockClear());

  test("a day that is loaded late only fills untouched fields", async () => {
    let arrive = (_day: { data: DailyLog }) => {};
    read.mockReturnValue(new Promise((done) => (arrive = done)));
    show(<FeelSheetBody onSaved={onSaved} />);
    await screen.findByText("Loading");
    press("Tired");
    press("Sick");
    press("Hungry");
    const notes = JSON.stringify({ feelTags: ["strong", "sick", 4], feelNote: "Slept in" });
    await act(async () => arrive({ data: { lifestyleMetrics: { moodScore: 5, notes } } }));
    await screen.findByText("Save");
    press("Strong");
    press("Strong");
    await save();
    expect(sent()).toEqual({
      date: today(),
      moodScore: 2,
      feelTags: ["sick", "hungry", "strong"],
      feelNote: "Slept in",
    });
    expect(success).toHaveBeenCalledWith("Feeling tired", {
      description: expect.stringMatching(/^Low battery/),
    });
    expect(onSaved).toHaveBeenCalledTimes(1);
  });

  test("a day without a mood begins with “okay”, and a cleared note is sent empty", async () => {
    write.mockResolvedValue(QUEUED);
    mockOnline = false;
    show(<FeelSheetBody onSaved={onSaved} />);
    await screen.findByText("Save");
    expect(checked()).toBe(2);
    press("Add a note");
    fireEvent.changeText(screen.getByLabelText("Optional note (140 characters)"), "  ");
    await save();
    expect(sent()).toMatchObject({ moodScore: 3, feelTags: [], feelNote: "" });
    expect(success.mock.lastCall?.[0]).toMatch(/^Saved offline/);
    expect(onSaved).toHaveBeenCalledTimes(1);
  });

  test("if the day couldn't be loaded, only what was chosen here is sent", async () => {
    read.mockRejectedValue(new Error("Busy"));
    show(<FeelSheetBody onSaved={onSaved} />);
    await screen.findByText("Couldn't load what you logged today.");
    expect(checked()).toBe(-1);
    press("Save");
    press("Good");
    await save();
    expect([write.mock.calls.length, sent()]).toEqual([1, { date: today(), moodScore: 4 }]);
  });

  test("after an injury is saved, a client with a coach is offered to tell the coach", async () => {
    const onTellCoach = jest.fn();
    write.mockRejectedValueOnce(new Error("Too late for today"));
    show(<FeelSheetBody hasCoach onSaved={onSaved} onTellCoach={onTellCoach} />);
    await screen.findByText("Save");
    press("Injured");
    await save();
    expect(error.mock.lastCall?.[0]).toBe("Too late for today");
    error.mockClear();
    await save();
    expect(sent()?.feelTags).toEqual(["injured"]);
    expect(onSaved).not.toHaveBeenCalled();
    fireEvent.press(await screen.findByText("Tell your coach"));
    expect([onTellCoach.mock.calls.length, onSaved.mock.calls.length]).toEqual([1, 1]);
  });
});

describe("an activity", () => {
  const onSaved = jest.fn();
  beforeEach(() => onSaved.mockClear());
  const run = findActivityById("run")!;

  test.each([
    ["45", 45, 606],
    ["٤٥", 45, 606],
    ["2", 5, 67],
    ["900", 600, 8075],
    ["", 30, 404],
    ["0", 30, 404],
  ])("typed minutes (%s) are saved even while the field has the focus", async (typed, durationMin, kcal) => {
    show(<ActivityLogBody activity={run} onSaved={onSaved} />);
    press("30 min");
    fireEvent.changeText(screen.getByLabelText("Duration"), typed);
    await save();
    expect(sent()).toEqual({
      date: today(),
      activityLog: {
        id: "run",
        nameKey: "app.activities.run",
        met: 9.8,
        durationMin,
        kcal,
        loggedAt: expect.stringMatching(/^\d{4}-\d\d-\d\dT.*Z$/),
      },
      idempotencyKey: expect.any(String),
    });
    expect(success.mock.lastCall?.[0]).toBe(`Logged Run · ${kcal} kcal`);
    expect(onSaved).toHaveBeenCalledTimes(1);
    expect(readRecentActivityIds()[0]).toBe("run");
  });

  test("a retry has the same idempotency key, unless the activity was changed", async () => {
    write.mockRejectedValue(new Error("API POST /daily-logs failed (500)"));
    show(<ActivityLogBody activity={findActivityById("golf")!} onSaved={onSaved} />);
    for (const change of [null, null, "Increase duration"]) {
      if (change) fireEvent.press(screen.getByLabelText(change));
      error.mockClear();
      await save();
      expect(error.mock.lastCall?.[0]).toBe("Couldn't save activity.");
      await screen.findByText("Save");
    }
    const [first, second, third] = write.mock.calls.map(([{ idempotencyKey }]) => idempotencyKey);
    expect(second).toBe(first);
    expect(third).not.toBe(first);
    expect(onSaved).not.toHaveBeenCalled();
    expect(readRecentActivityIds()).not.toContain("golf");
  });
});
