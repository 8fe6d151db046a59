import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { queryKeys } from "@/data/server/query-keys";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { I18nProvider } from "@/i18n/provider";
import { today } from "@/platform/today";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { createFooterStore } from "@/ui/sheet/footer-store";
import { SheetContext } from "@/ui/sheet/SheetContext";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { closeKeyboard, openKeyboard } from "../../../test/fake-keyboard";
import { LogCountBody } from "./LogCountBody";
import { LogCountDialog } from "./LogCountDialog";

const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const write = jest.spyOn(dailyLogRepository, "upsertDailyLog");
const logMeal = jest.spyOn(dailyLogRepository, "logMeal").mockResolvedValue({ data: { id: "meal-1" } });
const deleteLoggedMeal = jest.spyOn(dailyLogRepository, "deleteLoggedMeal").mockResolvedValue(null);

function show(dialog: ReactElement, { canLogExtraFood = true } = {}) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData(queryKeys.myPermissions, { hasCoach: true, permissions: { canLogExtraFood } });
  client.setQueryData(queryKeys.healthDay(today()), { data: null });
  client.setQueryData(queryKeys.dailyLog({ date: today(), userId: "mia" }), { data: null });
  render(
    <QueryClientProvider client={client}>
      <I18nProvider>
        <ThemeProvider>{dialog}</ThemeProvider>
      </I18nProvider>
    </QueryClientProvider>,
  );
}
const press = (name: string | RegExp) => fireEvent.press(screen.getByLabelText(name));
const pick = async (name: string) => {
  press("Drink: Water");
  fireEvent.press(await screen.findByText(name));
  await screen.findByLabelText(`Drink: ${name}`);
};
const type = (label: string | RegExp, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);

beforeEach(() => {
  jest.clearAllMocks();
  write.mockResolvedValue({ data: {} });
});

describe("the dialog", () => {
  const onSave = jest.fn();
  const dialog = { countId: "water", onClose: jest.fn(), onSave, saving: false, todayLiters: 2 } as const;

  test("keeps the amount within one glass and ten, whatever is stepped to or typed", () => {
    show(<LogCountDialog {...dialog} />);
    press("Decrease");
    press(/^Add/);
    press("Amount (ml)");
    type("Amount (ml)", "٢٠٠٠");
    screen.getByText(/\+2000 ml$/);
    screen.getByText("120%");
    press(/^Add/);
    type("Amount (ml)", "");
    fireEvent(screen.getByLabelText("Amount (ml)"), "blur");
    press(/^Add/);
    expect(onSave.mock.calls.map(([, amount]) => amount)).toEqual([50, 1000, 50]);
  });

  test.each([
    ["water", "Amount (ml)", "1,000", 1000],
    ["water", "Amount (ml)", "330.5", 330.5],
    ["coffee", "Amount (cup)", "1.000", 1],
  ] as const)("of %s, typed as %s %p, it saves %p", (countId, label, text, saved) => {
    show(<LogCountDialog {...dialog} countId={countId} />);
    press(label);
    type(label, text);
    fireEvent(screen.getByLabelText(label), "blur");
    press(/^Add/);
    expect(onSave.mock.lastCall?.[1]).toBe(saved);
  });

  test("offers the usual values of a shake until the powder or the scoops change", async () => {
    show(<LogCountDialog {...dialog} />);
    await pick("Protein shake");
    press("Scoops: Increase");
    type("Protein g", "30");
    press(/^Add/);
    // A comma is a decimal sign, so this would be 1.2: nobody is made to log that.
    type("kcal", "1,200");
    press(/^Add/);
    type("kcal", "-120");
    press(/^Add/);
    fireEvent.press(screen.getByText("Casein"));
    press(/^Add/);
    const shake = { name: "Protein shake · Whey", calories: 240, protein: 30, carbs: 6, fat: 3 };
    const casein = { name: "Protein shake · Casein", calories: 240, protein: 48, carbs: 6, fat: 2 };
    expect(onSave.mock.calls).toEqual([
      ["water", 300, "proteinShake", "whey", shake],
      ["water", 300, "proteinShake", "casein", casein],
    ]);
  });

  test("keeps its button at the bottom of the sheet, but not above an open keyboard", () => {
    const footerStore = createFooterStore();
    show(
      <SheetContext value={{ insideSheet: true, insideScreen: false, footerStore }}>
        <LogCountDialog {...dialog} />
      </SheetContext>,
    );
    const isInForm = () => screen.queryByLabelText("Add Water") !== null;
    expect([footerStore.hasFooter(), isInForm()]).toEqual([true, false]);
    act(() => openKeyboard());
    expect([footerStore.hasFooter(), isInForm()]).toEqual([false, true]);
    act(() => closeKeyboard());
    expect([footerStore.hasFooter(), isInForm()]).toEqual([true, false]);
  });

  test("changes a logged drink and leaves its food alone", () => {
    show(
      <LogCountDialog
        {...dialog}
        isEditing
        initialDrinkId="proteinShake"
        initialDrinkOption="isolate"
        initialAmount={400}
      />,
    );
    screen.getByText("Edit drink");
    press("Update Protein shake · Isolate");
    expect(onSave).toHaveBeenCalledWith("water", 400, "proteinShake", "isolate", null);
  });
});

describe("logging", () => {
  const onClose = jest.fn();
  const onStepCount = jest.fn();
  const body = <LogCountBody countId="water" onClose={onClose} onStepCount={onStepCount} />;

  test("one “Undo” removes the shake and its food", async () => {
    show(body);
    await pick("Protein shake");
    press(/^Add/);
    await waitFor(() => expect(onClose).toHaveBeenCalled());
    expect(logMeal.mock.lastCall?.[0]).toMatchObject({ payload: { mealName: "Protein shake · Whey" } });
    const undoing = success.mock.lastCall?.[1]?.action as { onClick: () => void };
    write.mockRejectedValueOnce(new Error("No"));
    await act(async () => undoing.onClick());
    expect(error).toHaveBeenCalledWith("Couldn't undo that. Please try again.", expect.anything());
    expect(deleteLoggedMeal).not.toHaveBeenCalled();
    const again = error.mock.lastCall?.[1]?.action as { onClick: () => void };
    await act(async () => again.onClick());
    await waitFor(() => expect(deleteLoggedMeal).toHaveBeenCalledWith("meal-1", expect.anything()));
    const [drink, undo] = write.mock.calls.map(([change]) => change);
    expect(undo?.drinkLog).toEqual({ ...drink?.drinkLog, liters: -0.3 });
    expect(undo?.idempotencyKey).not.toBe(drink?.idempotencyKey);
  });

  test("without the coach's permission a shake is only logged as a drink", async () => {
    show(body, { canLogExtraFood: false });
    await pick("Protein shake");
    expect(screen.queryByText("Scoops")).toBeNull();
    press(/^Add/);
    await waitFor(() => expect(onClose).toHaveBeenCalled());
    expect([logMeal.mock.calls, error.mock.calls]).toEqual([[], []]);
  });

  test("a refused drink leaves the dialog open as it was", async () => {
    write.mockRejectedValueOnce(new Error("No"));
    show(body);
    press("500 ml");
    press(/^Add/);
    await waitFor(() => expect(error).toHaveBeenCalledWith("Couldn't log your drink. Please try again."));
    await screen.findByText(/\+500 ml$/);
    expect(onClose).not.toHaveBeenCalled();
    expect(onStepCount.mock.calls).toEqual([
      ["water", 0.5],
      ["water", -0.5],
    ]);
  });
});
