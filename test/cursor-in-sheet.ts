import { act, screen } from "@testing-library/react-native";
import { View } from "react-native";
import { KeyboardAwareScrollView } from "react-native-keyboard-controller";

const SHEET = { y: 100, height: 600 };

const measured = (y: number, height: number) => (tell: (...figures: number[]) => void) =>
  tell(0, 0, 380, height, 16, y);

/** How far above the keyboard a list keeps the cursor, if it ends `aboveEnd` above the end of its sheet. */
export function cursorAboveKeyboard(aboveEnd: number): number {
  const list = () => screen.UNSAFE_getByType(KeyboardAwareScrollView);
  // All views share one mock of `measure`.
  const { measure } = screen.UNSAFE_getAllByType(View)[0]!.instance;
  jest.mocked(measure).mockImplementation(measured(SHEET.y, SHEET.height));
  const layout = { height: SHEET.height - aboveEnd };
  act(() =>
    list().props.onLayout({
      nativeEvent: { layout },
      currentTarget: { measure: measured(SHEET.y, layout.height) },
    }),
  );
  jest.mocked(measure).mockReset();
  return list().props.bottomOffset;
}
