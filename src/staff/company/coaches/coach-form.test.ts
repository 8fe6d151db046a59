import { changedCoachBody, coachForm, newCoachBody } from "./coach-form";

const HANNAH = { name: "Hannah", email: "hannah@example.com", phone: "1", bio: "Runs" };
const form = (specialization: string, typed = {}) => coachForm({ ...HANNAH, specialization, ...typed });

test("a new coach leaves out what is empty, an edit clears it", () => {
  const emptied = { ...form("", { phone: "", bio: "" }), email: "hannah@example.com " };
  expect(JSON.parse(JSON.stringify(newCoachBody(emptied)))).toEqual({
    name: "Hannah",
    email: "hannah@example.com",
    password: "",
  });
  expect(changedCoachBody(emptied, false)).toEqual({
    name: "Hannah",
    email: "hannah@example.com",
    phone: null,
    bio: null,
    specialization: null,
  });
});

test.each([
  ["an older text that the keys cover", "soccer; Yoga", false, "football, yoga"],
  ["an older text that they don't", "Yoga, after a birth", false, undefined],
  ["the same, once somebody has chosen", "yoga", true, "yoga"],
  ["nothing chosen any more", "", true, null],
])("an edit stores %s", (_name, specialization, isTouched, stored) => {
  expect(changedCoachBody(form(specialization), isTouched).specialization).toBe(stored);
});
