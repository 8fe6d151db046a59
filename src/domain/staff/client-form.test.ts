import {
  buildNewClientBody,
  canSaveClientForm,
  changedAccount,
  emptyClientForm,
  isStrongPassword,
} from "./client-form";

const NEW = emptyClientForm({ name: " Nina ", email: "nina@example.com ", password: "12345678" });
const KNOWN = { ...NEW, id: "nina", password: "" };

test.each([
  ["all that it needs", NEW, true],
  ["a blank name", { ...NEW, name: "  " }, false],
  ["no password", { ...NEW, password: "" }, false],
  ["a password that is too short", { ...NEW, password: "1234567" }, false],
  ["the youngest age", { ...NEW, ageYears: "13" }, true],
  ["a child's age", { ...NEW, ageYears: "12" }, false],
  ["a weight with its unit", { ...NEW, weightKg: "70kg" }, false],
  ["two decimal points", { ...NEW, heightCm: "1.7.5" }, false],
  ["an edit without a new password", KNOWN, true],
  ["an edit with a weak password", { ...KNOWN, password: "12345678" }, false],
  ["an edit with a strong password", { ...KNOWN, password: "Long-enough-1" }, true],
  ["an edit, whatever the body fields hold", { ...KNOWN, weightKg: "1" }, true],
])("a form with %s", (_, form, canBeSaved) => {
  expect(canSaveClientForm(form)).toBe(canBeSaved);
});

test("what wasn't filled in isn't sent, and figures go as numbers", () => {
  const body = buildNewClientBody({ ...NEW, weightKg: "72.5", goal: "maintenance" });
  expect(JSON.parse(JSON.stringify(body))).toEqual({
    name: "Nina",
    email: "nina@example.com",
    password: "12345678",
    weightKg: 72.5,
    goal: "maintenance",
  });
  // Otherwise a retry couldn't tell that it was cleared.
  expect(body).toHaveProperty("phone", undefined);
});

test("an emptied phone number is deleted; an emptied password or coach stays", () => {
  const changes = { name: " Nina ", phone: "", password: "", coachId: "", weightKg: "70" };
  expect(changedAccount(changes)).toEqual({ name: "Nina", phone: null });
});

test.each([
  ["", true],
  ["Abcdefgh1!x", false],
  ["Abcdefgh1!xy", true],
  ["Abcdefgh1 xy", true],
  ["äbcdefgh1!xy", false],
  ["Abcdefghijkl1", false],
])("the password %p is strong: %p", (password, isStrong) => {
  expect(isStrongPassword(password)).toBe(isStrong);
});
