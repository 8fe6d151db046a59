import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Pressable, Text } from "react-native";
import { I18nProvider } from "@/i18n/provider";
import { AuthShell } from "./AuthShell";

jest.unmock("./use-has-arrived");
jest.useFakeTimers();

test("the second half of a double tap doesn't answer the step that has just come in", () => {
  const goOn = jest.fn();
  const step = (name: string) => (
    <I18nProvider>
      <AuthShell
        animateKey={name}
        footer={
          <Pressable onPress={() => goOn(name)}>
            <Text>Continue</Text>
          </Pressable>
        }
      >
        <Text>{name}</Text>
      </AuthShell>
    </I18nProvider>
  );
  const tap = () => fireEvent.press(screen.getByText("Continue"));
  const wait = () => act(() => jest.advanceTimersByTime(300));

  render(step("age"));
  wait();
  tap();
  screen.rerender(step("height"));
  tap();
  expect(goOn.mock.calls).toEqual([["age"]]);
  wait();
  tap();
  expect(goOn.mock.calls).toEqual([["age"], ["height"]]);
});
