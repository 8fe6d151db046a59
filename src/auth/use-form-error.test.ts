import { act, renderHook } from "@testing-library/react-native";
import { nextFrame } from "@/platform/screen/next-frame";
import { useFormError } from "./use-form-error";

test("the same error is shown again, but none that was cleared or replaced meanwhile", async () => {
  const shown: string[] = [];
  const { result } = renderHook(() => {
    const [error, tell] = useFormError();
    if (error !== shown.at(-1)) shown.push(error);
    return tell;
  });
  const afterTelling = async (...texts: string[]) => {
    shown.length = 0;
    for (const text of texts) act(() => result.current(text));
    await act(nextFrame);
  };
  await afterTelling("Please accept");
  await afterTelling("Please accept");
  expect(shown).toEqual(["", "Please accept"]);
  await afterTelling("Too short", "No match");
  expect(shown).toEqual(["", "No match"]);
  await afterTelling("Too short", "");
  expect(shown).toEqual([""]);
});
