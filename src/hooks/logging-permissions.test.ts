import { renderHook } from "@testing-library/react-native";
import { queryKeys } from "@/data/server/query-keys";
import { withQueue } from "../../test/with-queue";
import { useCanSwapExercise } from "./logging-permissions";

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
