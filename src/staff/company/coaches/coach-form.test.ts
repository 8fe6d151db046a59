import { changedCoachBody, coachForm, newCoachBody } from "./coach-form";

const HANNAH = { name: "Hannah", email: "hannah@example.com", phone: "1", bio: "Runs" };

test("empty fields are left out for a new coach; an edit sends them as null, and only the changes", () => {
  const typed = { phone: "", bio: "", email: "hannah@example.org " };
  expect(JSON.parse(JSON.stringify(newCoachBody({ ...coachForm(HANNAH), ...typed })))).toEqual({
    name: "Hannah",
    email: "hannah@example.org",
    password: "",
  });
  expect(changedCoachBody(typed)).toEqual({
    email: "hannah@example.org",
    phone: null,
    bio: null,
  });
  expect(changedCoachBody({ specialization: "soccer; Yoga" })).toEqual({ specialization: "football, yoga" });
  expect(changedCoachBody({ specialization: "" })).toEqual({ specialization: null });
});
