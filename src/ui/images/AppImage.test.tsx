import { act, render, screen } from "@testing-library/react-native";
import { Image } from "expo-image";
import { Text } from "react-native";
import { AppImage } from "./AppImage";

test("a picture that can't be had gives way to its stand-in until it comes after all", async () => {
  render(<AppImage src="https://pictures.test/squat.gif" fallback={<Text>Upper legs</Text>} />);
  await act(async () => undefined);
  const tell = (event: "onError" | "onDisplay") =>
    act(() => screen.UNSAFE_getByType(Image).props[event]({ error: "" }));
  expect(screen.queryByText("Upper legs")).toBeNull();
  tell("onError");
  expect(screen.getByText("Upper legs")).toBeTruthy();
  tell("onDisplay");
  expect(screen.queryByText("Upper legs")).toBeNull();
});
