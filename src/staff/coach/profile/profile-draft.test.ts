import { changeOf, draftOf, type ProfileDraft, profileFigure } from "./profile-draft";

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
  expect(profileFigure(text, stored)).toBe(amount);
});

const STORED = {
  coachBio: "Strong",
  coachPricePerSession: 60,
  coachExperience: "7.5",
  coachLocation: "Vienna",
};
const draft = draftOf({ name: "Sara", phone: "123" }, STORED);
const change = (typed: Partial<ProfileDraft>) => changeOf({ ...draft, ...typed }, typed, STORED);

test("only what was changed is saved: emptied fields are deleted, blanks around a text are not kept", () => {
  expect(change({ name: " Sara L ", coachBio: "  ", coachPricePerSession: "" })).toEqual({
    account: { name: "Sara L" },
    profile: { coachBio: null, coachPricePerSession: null },
  });
  expect(change({ phone: " " })).toEqual({ account: { phone: null }, profile: {} });
});

test("nothing is saved while a number can't be read", () => {
  expect(change({ coachExperience: "ten" })).toBeNull();
});
