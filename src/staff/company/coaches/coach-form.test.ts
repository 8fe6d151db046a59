import { changedCoachBody, coachForm, newCoachBody } from "./coach-form";

const HANNAH = { name: "Hannah", email: "hannah@example.com", phone: "1", bio: "Runs" };
const form = (specialization: string, typed = {}) => ({
  ...coachForm({ ...HANNAH, specialization }),
  ...typed,
});

test("a new coach leaves out what is empty, an edit clears it and sends nothing else", () => {
  const typed = { phone: "", bio: "", email: "hannah@example.org " };
  expect(JSON.parse(JSON.stringify(newCoachBody(form("", typed))))).toEqual({
    name: "Hannah",
    email: "hannah@example.org",
    password: "",
  });
  expect(changedCoachBody(form("", typed), typed)).toEqual({
    email: "hannah@example.org",
    phone: null,
    bio: null,
  });
  expect(changedCoachBody(form("football, yoga"), {})).toEqual({});
});

test.each([
  ["an older text that the keys cover", "soccer; Yoga", false, "football, yoga"],
  ["an older text that they don't", "Yoga, after a birth", false, undefined],
  ["the same, once somebody has chosen", "yoga", true, "yoga"],
  ["nothing chosen any more", "", true, null],
])("an edit stores %s", (_name, specialization, isTouched, stored) => {
  const changes = isTouched ? { specialization } : {};
  expect(changedCoachBody(form(specialization), changes).specialization).toBe(stored);
});
