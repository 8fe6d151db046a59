import { firstLettersOf, initialsOf } from "./initials";

test.each<[unknown, string]>([
  ["Coached Client", "CC"],
  ["  red  green\tblue ", "RG"],
  ["Solo", "SO"],
  ["x", "X"],
  ["🦁 Leo", "🦁L"],
  ["🦁🐻", "🦁🐻"],
  ["O\u0308zil", "ÖZ"],
  ["سارة علي", "سع"],
  ["   ", "?"],
  ["", "?"],
  [undefined, "?"],
  [42, "?"],
])("%p has the initials %p", (name, initials) => expect(initialsOf(name)).toBe(initials));

test.each([
  ["  alpha \t beta gamma ", "AB"],
  ["Solo", "S"],
  ["", ""],
])("%p has the first letters %p", (name, letters) => expect(firstLettersOf(name)).toBe(letters));
