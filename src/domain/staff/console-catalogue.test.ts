import {
  changedExercise,
  changedSupplement,
  exerciseToForm,
  newExercise,
  newSupplement,
  supplementToForm,
} from "./console-catalogue";

test("a new record leaves out what is empty", () => {
  const named = { nameEn: " Creatine ", nameAr: "", nameDe: "Kreatin" };
  expect(newSupplement({ ...supplementToForm({}), ...named })).toEqual({
    name: { en: "Creatine", de: "Kreatin" },
    category: "general",
    status: "approved",
  });
  expect(newExercise({ ...exerciseToForm({}), ...named })).toEqual({
    name: { en: "Creatine", de: "Kreatin" },
    category: "",
    bodyPart: "",
  });
});

test("an edit sends what was changed, cleared what was emptied, and names in every language together", () => {
  const stored = { name: { en: "Creatine", fr: "Créatine" }, brand: "North", category: "protein" };
  const changes = { brand: "", category: "", nameDe: "Kreatin" };
  expect(changedSupplement({ ...supplementToForm(stored), ...changes }, changes, stored)).toEqual({
    name: { en: "Creatine", de: "Kreatin", fr: "Créatine" },
    brand: null,
    category: "general",
  });
  const press = { name: "Press", equipment: "barbell" };
  const emptied = { equipment: "" };
  expect(changedExercise({ ...exerciseToForm(press), ...emptied }, emptied, press)).toEqual({
    equipment: null,
  });
});

test("an exercise that has no English name is offered the one it has", () => {
  expect(exerciseToForm({ name: { ar: "سكوات" } }).nameEn).toBe("سكوات");
  expect(supplementToForm({ name: { ar: "كرياتين" } }).nameEn).toBe("");
});
