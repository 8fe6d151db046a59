import { renderHook } from "@testing-library/react-native";
import { users } from "@/data/server/endpoints/users";
import { queryKeys } from "@/data/server/query-keys";
import { withQueue } from "../../test/with-queue";
import { useCanLogExtraFood, useCanSwapExercise } from "./logging-permissions";

const phone = withQueue();

test.each([
  ["a coach who allows it", { hasCoach: true, permissions: { canSwapExercise: true } }, true],
  ["a coach who says nothing of it", { hasCoach: true, permissions: { canLogExtraFood: true } }, false],
  ["no coach", { hasCoach: false, permissions: null }, true],
])("with %s, a client may swap exercises: %j → %s", (_who, reply, expected) => {
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  phone.client.setQueryData(queryKeys.myPermissions, { data: reply });
  const { result } = renderHook(() => useCanSwapExercise(), phone);
  expect(result.current).toEqual({ canSwapExercise: expected, hasCoach: reply.hasCoach });
});

test.each([
  ["not read yet", undefined, { canLogExtraFood: false, isRefused: false }],
  ["refused", { hasCoach: true, permissions: {} }, { canLogExtraFood: false, isRefused: true }],
  [
    "given",
    { hasCoach: true, permissions: { canLogExtraFood: true } },
    { canLogExtraFood: true, isRefused: false },
  ],
])("a coach's permission that is %s", (_state, reply, expected) => {
  jest.spyOn(users, "myPermissions").mockReturnValue(new Promise(() => undefined));
  phone.client.setQueryData(queryKeys.me, { id: phone.owner, hasCoach: true });
  if (reply) phone.client.setQueryData(queryKeys.myPermissions, { data: reply });
  const { result } = renderHook(() => useCanLogExtraFood(), phone);
  expect(result.current).toMatchObject(expected);
});
