import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { library } from "@/data/server/endpoints/library";
import { queryKeys } from "@/data/server/query-keys";
import type { Food } from "@/domain/nutrition/records";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { CoachFoodAmountDrawer } from "./CoachFoodAmountDrawer";
import { FoodDetailBody } from "./FoodDetailBody";

// Turns off the animation of numbers.
jest.mock("@/platform/accessibility/reduced-motion", () => ({ useReducedMotion: () => true }));
const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
beforeEach(() => {
  jest.clearAllMocks();
  writeLocalDataOwner("mia");
});

const OATS: Food = {
  id: "oats",
  name: "Oats",
  servingSize: 100,
  calories: 200,
  protein: 10,
  carbs: 30,
  fat: 5,
  fiber: 0,
  sodium: 400,
};
const DATE_BALLS: Food = {
  id: "balls",
  name: "Date balls",
  servingSize: 3,
  servingUnit: "piece",
  calories: 210,
  sourceType: "user_submitted",
};

function show(body: ReactElement) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  render(
    <QueryClientProvider client={client}>
      <InApp>{body}</InApp>
    </QueryClientProvider>,
  );
}
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole("button", { name }));
const isOff = (name: string | RegExp): boolean =>
  Boolean(screen.getByRole("button", { name }).props.accessibilityState?.disabled);
const amount = () => screen.getByLabelText("Amount");
const type = (text: string) => fireEvent.changeText(amount(), text);

async function choose(unit: string, from: string) {
  fireEvent.press(screen.getByRole("combobox", { name: "Serving size" }));
  fireEvent.press(await screen.findByRole("menuitem", { name: unit }));
  await waitFor(() => expect(screen.queryByText(from)).toBeNull());
}

describe("the detail of a food", () => {
  const onSubmit = jest.fn();

  test("submits the amount in its unit, with its weight and nutrients", async () => {
    show(<FoodDetailBody food={OATS} onSubmit={onSubmit} />);
    await choose("Cups", "Grams");
    expect(amount().props.value).toBe("0.42");
    type("٢");
    press("Add");
    expect(onSubmit).toHaveBeenCalledWith({
      quantity: 2,
      unit: "cup",
      macros: { calories: 960, protein: 48, carbs: 144, fat: 24, weight: 480, grams: 480, unit: "cup" },
    });
    screen.getByText("0 g");
    screen.getByText("1920 mg");
  });

  test("the step buttons change the amount by whole steps, and never to less than one step", () => {
    show(<FoodDetailBody food={OATS} onSubmit={onSubmit} />);
    type("20");
    press("− 10");
    expect([amount().props.value, isOff("− 10")]).toEqual(["10", true]);
    type("15");
    expect(isOff("− 10")).toBe(true);
    press("+ 10");
    expect(amount().props.value).toBe("25");
    type("");
    press("+ 10");
    expect(amount().props.value).toBe("10");
  });

  test.each(["1.500", "-5", "1.2.3", "0", ""])("can't be added with %p typed", (text) => {
    show(<FoodDetailBody food={OATS} onSubmit={onSubmit} />);
    type(text);
    expect(amount().props["aria-invalid"]).toBe(!["0", ""].includes(text));
    expect(isOff("Add")).toBe(true);
  });

  test("keeps a stored amount with more decimals, and a row's own unit", () => {
    show(
      <FoodDetailBody
        food={OATS}
        foodRow={{ quantity: 1.125, unit: "cup" }}
        mode="edit"
        onSubmit={onSubmit}
      />,
    );
    press("Save changes");
    expect(onSubmit.mock.lastCall?.[0]).toMatchObject({
      quantity: 1.125,
      unit: "cup",
      macros: { weight: 270 },
    });
  });

  test("shows what a serving counted in pieces weighs", () => {
    show(<FoodDetailBody food={DATE_BALLS} onSubmit={onSubmit} />);
    screen.getByText("Values per 3 pcs (300 g)");
    press("Add");
    expect(onSubmit.mock.lastCall?.[0].macros).toMatchObject({ calories: 210, weight: 300 });
  });

  test("marks a favourite, and keeps the text of a report that the server refused", async () => {
    show(<FoodDetailBody food={OATS} onSubmit={onSubmit} />);
    press("Favourite");
    await screen.findByRole("button", { name: "Favourited" });
    expect(success).toHaveBeenCalledWith("Favourited");

    press("More");
    fireEvent.press(await screen.findByRole("menuitem", { name: "Report wrong data" }));
    fireEvent.changeText(await screen.findByLabelText("What's wrong with it?"), "Too little protein");
    const report = jest.spyOn(library, "reportFood").mockRejectedValueOnce(new Error("Not now"));
    await act(async () => press("Send report"));
    await waitFor(() => expect(error).toHaveBeenCalledWith("Not now"));
    report.mockResolvedValue(null);
    await act(async () => press("Send report"));
    await waitFor(() => expect(success).toHaveBeenLastCalledWith("Thanks — we'll check it."));
    expect(report.mock.calls.map(([, body]) => body)).toEqual(
      Array(2).fill({ reason: "Too little protein" }),
    );
  });
});

describe("the amount of an ingredient", () => {
  const onConfirm = jest.fn();
  const drawer = { open: true, onBack: jest.fn(), onClose: jest.fn(), onConfirm };

  test.each([
    ["Ounces", "5.29"],
    ["Cups", "0.63"],
    ["Tablespoons", "10"],
    ["Pieces", "1.5"],
  ])("150 g are %s %s", (unit, expected) => {
    show(<CoachFoodAmountDrawer {...drawer} food={OATS} />);
    type("150");
    press(unit);
    expect(amount().props.value).toBe(expected);
  });

  test("a food counted in pieces is submitted with the values of one piece", () => {
    show(<CoachFoodAmountDrawer {...drawer} food={DATE_BALLS} />);
    press("Pieces");
    press("2 Pieces");
    screen.getByText("140");
    press("Add 2 Pieces");
    const result = { id: "balls", quantity: 2, unit: "pcs", servingSize: 100, calories: 70 };
    expect(onConfirm.mock.lastCall?.[0]).toMatchObject(result);
    type("0");
    expect(isOff("Add 0 Pieces")).toBe(true);
  });
});
