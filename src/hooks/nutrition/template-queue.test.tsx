import { type QueryClient, QueryObserver } from "@tanstack/react-query";
import { act, renderHook, waitFor } from "@testing-library/react-native";
import { writeLocalDataOwner } from "@/data/device/data-owner";
import { storeTemplateOnPhone, unsentTemplatesOf } from "@/data/device/unsent-templates";
import { plans } from "@/data/server/endpoints/plans";
import { emptyMeal, emptyMealFood, type NutritionForm } from "@/domain/nutrition/plan-form";
import type { NutritionPlan } from "@/domain/nutrition/records";
import { emitAppEvent } from "@/platform/events";
import { isRestartBlocked } from "@/platform/lifecycle/restart-block";
import { setNoticePresenter } from "@/platform/notice";
import { withCache } from "../../../test/with-cache";
import { useChangeTemplateOnServer, useDeletePlanTemplate } from "./plan-templates";
import { dropFailedDrafts, openTemplate, templateDrafts, templateForm } from "./template-drafts";
import { editTemplate, flushTemplate, queueRefetch, resumeSaves } from "./template-queue";

jest.mock("@/data/server/endpoints/plans", () => ({
  plans: { updateTemplate: jest.fn(), deleteTemplate: async () => ({}) },
}));

const FORM: NutritionForm = {
  id: "t1",
  name: "Week",
  description: "",
  durationWeeks: "4",
  daysPerWeek: "7",
  meals: [],
};
const named = (name: string) => (form: NutritionForm) => ({ ...form, name: form.name + name });
const described = (description: string) => (form: NutritionForm) => ({ ...form, description });
const update = jest.mocked(plans.updateTemplate);
const sent = () => update.mock.calls.map(([, body]) => (body as { name: string }).name);
const lastSent = () => update.mock.calls.at(-1)?.[1];
const told = jest.fn((_text: string) => 1);

/** Holds all requests, and settles them one by one. */
function answers() {
  const waiting: { name: string; settle: (error?: Error) => void }[] = [];
  update.mockImplementation(
    (id, body) =>
      new Promise((resolve, reject) => {
        const { name } = body as { name: string };
        waiting.push({ name, settle: (error) => (error ? reject(error) : resolve({ id, name } as never)) });
      }),
  );
  return async (error?: Error) => {
    await waitFor(() => expect(waiting.length).toBeGreaterThan(0));
    waiting.shift()?.settle(error);
  };
}

/** Subscribes to the list of templates, as the editor does. */
async function showList(client: QueryClient, read: () => Promise<NutritionPlan> | NutritionPlan) {
  const list = {
    queryKey: ["plans", "templates", null],
    queryFn: async () => ({ data: [await read()] }),
    staleTime: Number.POSITIVE_INFINITY,
  };
  await client.fetchQuery(list);
  // A closed dialog observes it, too, without fetching it.
  new QueryObserver(client, { ...list, enabled: false }).subscribe(() => undefined);
  return new QueryObserver(client, list).subscribe(() => undefined);
}

beforeEach(() => {
  update.mockReset();
  told.mockClear();
  setNoticePresenter({ error: (text) => told(text) });
  writeLocalDataOwner("sara");
});

test("edits are sent one after the other, each with the latest draft, even after the editor was closed", async () => {
  const { client } = withCache();
  client.setQueryData(["plans", "templates", null], { data: [{ id: "t1", name: "Week" }] });
  const answer = answers();
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named(" 1"));
  await waitFor(() => expect(sent()).toEqual(["Week 1"]));
  editTemplate(client, "t1", named(" 2"));
  editTemplate(client, "t1", named(" 3"));
  close();
  expect(isRestartBlocked()).toBe(true);

  // A reopened editor shows the draft, not the older template from the list.
  const closeAgain = openTemplate("t1", "sara", FORM);
  await waitFor(() => expect(templateDrafts.get().get("t1")?.form.name).toBe("Week 1 2 3"));
  closeAgain();
  await answer(new Error("no"));
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(sent()).toEqual(["Week 1", "Week 1 2 3"]);
  expect(client.getQueryData(["plans", "templates", null])).toEqual({
    data: [{ id: "t1", name: "Week 1 2 3" }],
  });
  expect(told).not.toHaveBeenCalled();
  expect(isRestartBlocked()).toBe(false);
});

test("a change from the list's form is applied on top of queued saves, and not at all if it fails", async () => {
  const { client, wrapper } = withCache();
  const answer = answers();
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named(" with nuts"));
  close();
  const { result } = renderHook(() => useChangeTemplateOnServer(), { wrapper });
  const send = () => result.current.mutateAsync({ id: "t1", owner: "sara", read: FORM, change: named("!") });
  const done = send();
  await answer();
  await answer();
  await act(() => done);
  expect(sent()).toEqual(["Week with nuts", "Week with nuts!"]);
  expect(templateDrafts.get().size).toBe(0);

  // The form closes before the response, and changes made in the editor since then stay.
  const late = send();
  await waitFor(() => expect(sent()).toHaveLength(3));
  const closeEditor = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", described("With figs"));
  await answer();
  await answer();
  await act(() => late);
  closeEditor();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(lastSent()).toMatchObject({ name: "Week!", description: "With figs" });

  const failed = send();
  await answer(new Error("no"));
  await act(() => expect(failed).rejects.toThrow("no"));
  expect(templateDrafts.get().size).toBe(0);
});

test("a change from the list's form keeps what another device has changed since", async () => {
  const { client, wrapper } = withCache();
  const answer = answers();
  let read: NutritionPlan = { id: "t1", name: "Week" };
  const stop = await showList(client, () => read);
  read = { ...read, description: "With figs" };
  await client.invalidateQueries({ refetchType: "none" });
  const { result } = renderHook(() => useChangeTemplateOnServer(), { wrapper });
  const done = result.current.mutateAsync({ id: "t1", owner: "sara", read: FORM, change: named("!") });
  await answer();
  await act(() => done);
  expect(lastSent()).toMatchObject({ name: "Week!", description: "With figs" });
  stop();
});

test("a failed save keeps the draft, shows the error, and makes `flushTemplate` reject", async () => {
  const { client } = withCache();
  const answer = answers();
  openTemplate("t1", "sara", FORM)();
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named("!"));
  close();
  await answer(new Error("Template is locked"));
  await waitFor(() => expect(templateDrafts.get().get("t1")?.error).toBeTruthy());
  expect(told).toHaveBeenCalledWith("Template is locked");

  const stored = flushTemplate(client, "t1");
  await answer(new Error("Still locked"));
  await expect(stored).rejects.toThrow("Still locked");

  // Retried when the device goes online, and only for its owner.
  emitAppEvent("online");
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(update).toHaveBeenLastCalledWith("t1", expect.anything(), { owner: "sara" });
});

test("after a refetch the rows keep their ids, so that a food being chosen finds its meal", async () => {
  const { client } = withCache();
  const lunch = { name: "Lunch", dayType: "monday" as const, mealTiming: "lunch" };
  const egg = { foodId: "egg", quantity: 100, unit: "g" };
  let read: NutritionPlan = { id: "t1", name: "Week", meals: [{ ...lunch, id: "stored-1", foods: [] }] };
  const stop = await showList(client, () => read);
  const meal = emptyMeal({
    ...lunch,
    localId: "lunch",
    foods: [emptyMealFood({ ...egg, localId: "egg", quantity: "100" })],
  });
  const close = openTemplate("t1", "sara", { ...FORM, meals: [meal] });
  const rows = () =>
    templateDrafts
      .get()
      .get("t1")
      ?.form.meals.map(({ localId, foods }) => [localId, ...foods.map((food) => food.localId)]);

  // What was added here has been saved, and the server has given its rows new ids.
  read = { ...read, meals: [{ ...lunch, id: "stored-2", foods: [{ ...egg, id: "row-1" }] }] };
  await queueRefetch(client, "t1");
  expect(rows()).toEqual([["lunch", "egg"]]);

  // The tablet has added a breakfast and another food.
  const breakfast = { ...lunch, id: "stored-4", name: "Breakfast", mealTiming: "breakfast", foods: [] };
  const tofu = { ...egg, foodId: "tofu", id: "row-3" };
  read = {
    ...read,
    meals: [breakfast, { ...lunch, id: "stored-3", foods: [tofu, { ...egg, id: "row-2" }] }],
  };
  await queueRefetch(client, "t1");
  expect(rows()).toEqual([["stored-4"], ["lunch", "row-3", "egg"]]);
  stop();
  close();
});

test("changes made during a refetch are sent together with those from another device", async () => {
  const { client } = withCache();
  const answer = answers();
  let arrive = (_read: NutritionPlan) => {};
  const read = jest
    .fn(() => new Promise<NutritionPlan>((resolve) => (arrive = resolve)))
    .mockResolvedValueOnce({ id: "t1", name: "Week" });
  const stop = await showList(client, read);
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named(" 1"));
  await answer();
  await waitFor(() => expect(templateDrafts.get().get("t1")?.saves).toBe(0));

  const caughtUp = queueRefetch(client, "t1");
  await waitFor(() => expect(read).toHaveBeenCalledTimes(2));
  editTemplate(client, "t1", named(" 2"));
  expect(templateDrafts.get().get("t1")?.form.name).toBe("Week 1 2");
  arrive({ id: "t1", name: "Week 1", description: "With figs" });
  await caughtUp;
  await answer();
  expect(lastSent()).toMatchObject({ name: "Week 1 2", description: "With figs" });

  // The same after a failed save, also if the list has been refetched since and is no longer in view.
  read.mockResolvedValue({ id: "t1", name: "Week 1 2", description: "With figs" });
  editTemplate(client, "t1", named(" 3"));
  await answer(new Error("Network request failed"));
  await waitFor(() => expect(read).toHaveBeenCalledTimes(3));
  stop();
  read.mockResolvedValue({ id: "t1", name: "Week 1 2", description: "With nuts" });
  emitAppEvent("online");
  await answer();
  expect(lastSent()).toMatchObject({ name: "Week 1 2 3", description: "With nuts" });

  read.mockRejectedValueOnce(new Error("Network request failed"));
  await queueRefetch(client, "t1");
  read.mockResolvedValue({ id: "t1", name: "Week 1 2 3", description: "With kiwis" });
  editTemplate(client, "t1", named(" 4"));
  await answer();
  expect(lastSent()).toMatchObject({ name: "Week 1 2 3 4", description: "With kiwis" });

  // Nothing is sent until the templates can be fetched again.
  read.mockRejectedValue(new Error("Network request failed"));
  await queueRefetch(client, "t1");
  editTemplate(client, "t1", named(" 5"));
  await waitFor(() => expect(templateDrafts.get().get("t1")?.error).toBeTruthy());
  const dated = { id: "t1", name: "Week 1 2 3 4", description: "With dates" };
  read.mockResolvedValue(dated);
  resumeSaves(client, [dated]);
  await answer();
  expect(lastSent()).toMatchObject({ name: "Week 1 2 3 4 5", description: "With dates" });
  close();
});

test.each(["before", "after"])(
  "a change from another device isn't overwritten if its fetch ends %s another template's save",
  async (end) => {
    const { client } = withCache();
    const answer = answers();
    const changed = { id: "t1", name: "Week", description: "With figs" };
    let arrive = (_read: NutritionPlan) => {};
    const read = jest
      .fn(() => new Promise<NutritionPlan>((resolve) => (arrive = resolve)))
      .mockResolvedValueOnce({ id: "t1", name: "Week" });
    const stop = await showList(client, read);
    const closeOther = openTemplate("t2", "sara", { ...FORM, id: "t2" });
    editTemplate(client, "t2", named("!"));
    await waitFor(() => expect(sent()).toEqual(["Week!"]));

    const refetched = client.refetchQueries();
    await waitFor(() => expect(read).toHaveBeenCalledTimes(2));
    read.mockResolvedValue(changed);
    if (end === "before") {
      arrive(changed);
      await refetched;
    }
    const close = openTemplate("t1", "sara", FORM);
    editTemplate(client, "t1", named("?"));
    await answer();
    await waitFor(() => expect(templateDrafts.get().get("t2")?.saves).toBe(0));
    arrive(changed);
    await answer();
    expect(lastSent()).toMatchObject({ name: "Week?", description: "With figs" });
    stop();
    closeOther();
    close();
  },
);

test("a meal without a name gets one, or its foods would not be saved", () => {
  const read = templateForm({ id: "t1", meals: [{ id: "m", name: " ", mealTiming: "lunch" }] });
  expect(read?.meals[0]?.name).toBe("Lunch");
});

test("the draft of a deleted template is dropped", async () => {
  const { client, wrapper } = withCache();
  const answer = answers();
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named("!"));
  await answer(Object.assign(new Error("Template not found"), { status: 404 }));
  await waitFor(() => expect(told).toHaveBeenCalledWith("Template not found"));
  expect(isRestartBlocked()).toBe(false);
  close();
  expect(templateDrafts.get().size).toBe(0);

  // Deleted here: its unsent changes aren't sent any more.
  const closeAgain = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named("!"));
  await answer(new Error("Network request failed"));
  await waitFor(() => expect(templateDrafts.get().get("t1")?.error).toBeTruthy());
  closeAgain();
  const { result } = renderHook(() => useDeletePlanTemplate(), { wrapper });
  await act(() => result.current.mutateAsync("t1"));
  expect(unsentTemplatesOf("sara")).toEqual({});
});

test("unsent changes are resumed after a restart", async () => {
  const stored = { id: "t1", name: "Week", meals: [] };
  const { client } = withCache();
  client.setQueryData(["plans", "templates", null], { data: [stored] });
  const answer = answers();
  const editAndClose = async (error: Error) => {
    const close = openTemplate("t1", "sara", FORM);
    editTemplate(client, "t1", named("!"));
    await answer(error);
    await waitFor(() => expect(templateDrafts.get().get("t1")?.error).toBe(error));
    close();
    templateDrafts.set(new Map());
    told.mockClear();
  };
  const lost = new Error("Network request failed");
  await editAndClose(lost);
  resumeSaves(client, [stored]);
  expect(templateDrafts.get().get("t1")?.form.name).toBe("Week!");
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(sent()).toEqual(["Week!", "Week!"]);
  expect(unsentTemplatesOf("sara")).toEqual({});

  // A save may have arrived although its response got lost.
  await editAndClose(lost);
  resumeSaves(client, [{ ...stored, name: "Week!" }]);
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));

  // The same, but the change has been undone since.
  client.setQueryData(["plans", "templates", null], { data: [stored] });
  await editAndClose(lost);
  const closeUndone = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", (form) => ({ ...form, name: "Week" }));
  client.setQueryData(["plans", "templates", null], { data: [{ ...stored, name: "Week!" }] });
  closeUndone();
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(sent().at(-1)).toBe("Week");

  // The templates can't be fetched yet, and another device has changed this one.
  await editAndClose(lost);
  const closeEarly = openTemplate("t1", "sara", FORM);
  expect(templateDrafts.get().get("t1")?.form.name).toBe("Week!");
  editTemplate(client, "t1", named("?"));
  closeEarly();
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(sent().at(-1)).toBe("Week!?");

  await editAndClose(lost);
  resumeSaves(client, [{ ...stored, description: "From the tablet" }]);
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(lastSent()).toMatchObject({ name: "Week!", description: "From the tablet" });
  expect(told).not.toHaveBeenCalled();

  // Version 1.0.0 stored no base, so the foods of both devices stay.
  const lunch = (foodId: string) => [{ name: "Lunch", foods: [{ foodId, quantity: 100, unit: "g" }] }];
  const form = templateForm({ ...stored, name: "Week!", meals: lunch("fig") });
  storeTemplateOnPhone("sara", "t1", { form: form ?? FORM, known: [] });
  resumeSaves(client, [{ ...stored, meals: lunch("nut") }]);
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  const foods = [{ foodId: "nut" }, { foodId: "fig" }];
  expect(lastSent()).toMatchObject({ name: "Week!", meals: [{ foods }] });

  await editAndClose(Object.assign(new Error("Template not found"), { status: 404 }));
  expect(unsentTemplatesOf("sara")).toEqual({});

  // Refused changes can be corrected after one restart. After the next, their error would only show again.
  const refusal = Object.assign(new Error("Template is locked"), { status: 403 });
  await editAndClose(refusal);
  const closeBeforeFetch = openTemplate("t1", "sara", FORM);
  resumeSaves(client, [{ ...stored, name: "Week!" }]);
  await answer(refusal);
  await waitFor(() => expect(unsentTemplatesOf("sara")).toEqual({}));
  closeBeforeFetch();
  emitAppEvent("online");
  expect(unsentTemplatesOf("sara")).toEqual({});
  expect(templateDrafts.get().get("t1")?.form.name).toBe("Week!");
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named("?"));
  close();
  expect(unsentTemplatesOf("sara").t1?.form.name).toBe("Week!?");
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
});

test("changes that another browser tab has stored are sent with the next change here, not before", async () => {
  const { client } = withCache();
  const answer = answers();
  const close = openTemplate("t1", "sara", { ...FORM, description: "From the tablet" });
  storeTemplateOnPhone("sara", "t1", { form: { ...FORM, name: "Week!" }, base: FORM, known: [] });
  resumeSaves(client, [{ id: "t1", name: "Week" }]);
  expect(templateDrafts.get().get("t1")).toMatchObject({ saves: 0, form: { name: "Week" } });
  expect(Object.keys(unsentTemplatesOf("sara"))).toEqual(["t1"]);

  editTemplate(client, "t1", (form) => ({ ...form, durationWeeks: "8" }));
  close();
  await answer();
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(lastSent()).toMatchObject({ name: "Week!", description: "From the tablet", durationWeeks: 8 });
  expect(unsentTemplatesOf("sara")).toEqual({});
});

test("unsent changes survive a sign-out, and are sent after the next sign-in", async () => {
  const stored = { id: "t1", name: "Week", meals: [] };
  const { client } = withCache();
  client.setQueryData(["plans", "templates", null], { data: [stored] });
  const answer = answers();
  const close = openTemplate("t1", "sara", FORM);
  editTemplate(client, "t1", named(" 1"));
  await answer(new Error("Network request failed"));
  await waitFor(() => expect(told).toHaveBeenCalled());
  close();
  writeLocalDataOwner(null);
  dropFailedDrafts();
  writeLocalDataOwner("sara");
  resumeSaves(client, [stored]);
  await waitFor(() => expect(sent()).toEqual(["Week 1", "Week 1"]));
  writeLocalDataOwner(null);
  await answer(new Error("Network request failed"));
  await waitFor(() => expect(templateDrafts.get().size).toBe(0));
  expect(told).toHaveBeenCalledTimes(1);
  expect(Object.keys(unsentTemplatesOf("sara"))).toEqual(["t1"]);
});
