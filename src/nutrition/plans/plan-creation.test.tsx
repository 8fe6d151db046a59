import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, renderHook, screen, waitFor } from "@testing-library/react-native";
import { nutrition } from "@/data/server/endpoints/nutrition";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import type { CalculatorForm } from "@/domain/nutrition/calculator-form";
import type { NutritionProfile } from "@/domain/nutrition/records";
import type { Reply } from "@/domain/replies";
import { I18nProvider } from "@/i18n/provider";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import { type ToastAction, toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { CoachNutritionCreateModal } from "./CoachNutritionCreateModal";
import { NewClientPlanModal } from "./NewClientPlanModal";
import { useAddingToMeal } from "./use-adding-to-meal";

const PROFILE = { id: "mia", weightKg: 62, heightCm: 170, ageYears: 31, gender: "female", mealsPerDay: 4 };
const EGG = [{ id: "egg", quantity: 1, unit: "pcs" }];

/** Opens the form of a new plan for a client, whose profile is loaded when `arrive` is called. */
function openForm(onSubmit: (form: CalculatorForm) => unknown) {
  let arrive: (profile: Reply<NutritionProfile>) => void = () => undefined;
  const profile = new Promise<Reply<NutritionProfile>>((resolve) => {
    arrive = resolve;
  });
  jest.spyOn(nutrition, "clientProfile").mockReturnValue(profile);
  const client = createAppQueryClient();
  client.setQueryData(queryKeys.me, { data: { id: "sara", name: "Sara" } });
  render(
    <QueryClientProvider client={client}>
      <InApp>
        <CoachNutritionCreateModal
          open
          onClose={jest.fn()}
          onSubmit={onSubmit}
          pending={false}
          lockedClientId="mia"
          lockedClientName="Mia"
        />
      </InApp>
    </QueryClientProvider>,
  );
  return { client, arrive: () => arrive({ data: PROFILE }) };
}
const type = (field: string, text: string) => fireEvent.changeText(screen.getByLabelText(field), text);
const textIn = (field: string) => screen.getByLabelText(field).props.value;
const submit = () => screen.getByRole("button", { name: "Create plan" });
const isOff = () => Boolean(submit().props.accessibilityState?.disabled);

test("a new plan waits for the client's profile, which doesn't replace typed values", async () => {
  const onSubmit = jest.fn().mockRejectedValue(new Error("No connection"));
  const { arrive } = openForm(onSubmit);
  expect(textIn("Template name")).toBe("Sara 1");
  type("Template name", "");
  type("Snacks/day", "9");
  expect(isOff()).toBe(true);
  arrive();
  await waitFor(() => expect(textIn("Meals/day")).toBe("4"));
  expect([textIn("Template name"), textIn("Snacks/day")]).toEqual(["", "9"]);
  expect(isOff()).toBe(true);
  type("Template name", "Cut");
  fireEvent.press(submit());
  await waitFor(() => expect(isOff()).toBe(false));
  expect(onSubmit).toHaveBeenCalledWith(
    expect.objectContaining({
      name: "Cut",
      clientId: "mia",
      weightKg: "62",
      mealsPerDay: "4",
      snacksPerDay: "3",
    }),
  );
  // After a failure the typed values are kept for a retry.
  expect([textIn("Template name"), textIn("Snacks/day")]).toEqual(["Cut", "9"]);
});

test("a new plan can be created while the client's profile is being refetched", async () => {
  const { client, arrive } = openForm(jest.fn());
  arrive();
  await waitFor(() => expect(isOff()).toBe(false));
  jest.spyOn(nutrition, "clientProfile").mockReturnValue(new Promise(() => undefined));
  await act(async () => {
    void client.invalidateQueries({ queryKey: queryKeys.nutritionProfile });
    // Observers are notified a moment later.
    await new Promise((heard) => setTimeout(heard));
  });
  expect([client.isFetching(), isOff()]).toEqual([1, false]);
});

const BY_TEMPLATE = "To finish it first, write it as a template and assign that.";
const week = { status: "active", meals: [{ dayType: "monday", foods: [{ foodId: "egg" }] }, { foods: [] }] };

test.each([
  ["follows a plan with free days", [week], {}, ["with its first food", BY_TEMPLATE]],
  ["has a coach without templates", [week], { isCompanyOwner: true }, ["with its first food"]],
  ["follows a plan without food", [{ ...week, meals: [{ foods: [] }] }], {}, []],
  ["follows none any more", [{ ...week, status: "completed" }], {}, []],
  ["may follow one", undefined, {}, []],
])("a new plan says when it takes over: for a client who %s", (_, followed, viewer, said) => {
  const never = new Promise<never>(() => undefined);
  jest.spyOn(nutrition, "clientProfile").mockReturnValue(never);
  jest.spyOn(plans, "active").mockReturnValue(never);
  const client = createAppQueryClient();
  client.setQueryData(queryKeys.me, { id: "sara", ...viewer });
  client.setQueryData(queryKeys.plansActive({ clientId: "mia" }), followed);
  render(
    <QueryClientProvider client={client}>
      <InApp>
        <NewClientPlanModal open onClose={jest.fn()} client={{ id: "mia" }} isSelf={false} />
      </InApp>
    </QueryClientProvider>,
  );
  const isSaid = (text: string) => screen.queryByText(text, { exact: false }) !== null;
  expect(["with its first food", BY_TEMPLATE].filter(isSaid)).toEqual(said);
});

test("an incomplete addition shows the error with an undo, and no “Added”", async () => {
  const success = jest.spyOn(toast, "success").mockReturnValue("");
  const error = jest.spyOn(toast, "error").mockReturnValue("");
  const undo = jest.fn().mockResolvedValue(undefined);
  const refusal = Object.assign(new Error("This meal is full"), { undo });
  const { result } = renderHook(() => useAddingToMeal(jest.fn().mockRejectedValue(refusal), "Lunch"), {
    wrapper: I18nProvider,
  });
  expect(await result.current(EGG)).toBe(false);
  expect(success).not.toHaveBeenCalled();
  expect(error).toHaveBeenCalledWith("This meal is full", expect.anything());
  const action = error.mock.calls[0]?.[1]?.action as ToastAction | undefined;
  await act(async () => action?.onClick());
  expect(undo).toHaveBeenCalledTimes(1);
  expect(success).toHaveBeenCalledWith("Removed", expect.anything());
});
