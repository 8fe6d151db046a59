import { changeOf, draftOf, typedAmount } from "./profile-draft";

test.each([
  ["", 60, null],
  ["12.5", null, 12.5],
  ["0", null, 0],
  ["45.", null, 45],
  ["1.2.3", 60, undefined],
  ["1.500", 60, undefined],
  ["45€", 60, undefined],
  ["-5", 60, undefined],
  ["33.333", 33.333, 33.333],
])("a number field that says %j, with %j stored, means %j", (text, stored, amount) => {
  expect(typedAmount(text, stored)).toBe(amount);
});

const STORED = {
  coachBio: "Strong",
  coachPricePerSession: 60,
  coachExperience: "7.5",
  coachLocation: "Vienna",
};
const draft = draftOf({ name: "Sara", phone: "123" }, STORED);

test("emptied fields are deleted, blanks around a text are not kept", () => {
  const typed = { ...draft, name: " Sara L ", phone: " ", coachBio: "  ", coachPricePerSession: "" };
  const change = changeOf(typed, STORED);
  expect(change?.account).toEqual({ name: "Sara L", phone: null });
  expect(change?.profile).toMatchObject({
    coachBio: null,
    coachPricePerSession: null,
    coachExperience: 7.5,
    coachLocation: "Vienna",
    coachSessionMode: "online",
  });
});

test("nothing is saved while a number can't be read", () => {
  expect(changeOf({ ...draft, coachExperience: "ten" }, STORED)).toBeNull();
});
