import { useMutation } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { Pressable, Text } from "react-native";
import { withCache } from "../../test/with-cache";
import { useRetainedValue } from "./use-retained-value";

const answers: (() => void)[] = [];

function RenameForm({ name, onSaved }: { name: string; onSaved: (name: string) => void }) {
  const save = useMutation({ mutationFn: () => new Promise<void>((done) => answers.push(done)) });
  return (
    <Pressable onPress={() => save.mutate(undefined, { onSuccess: () => onSaved(name) })}>
      <Text>{name}</Text>
    </Pressable>
  );
}

function Screen({ day, onSaved }: { day: string | null; onSaved: (name: string) => void }) {
  const { shown, opening } = useRetainedValue(day);
  return shown && <RenameForm key={opening} name={shown} onSaved={onSaved} />;
}

test("a form keeps its record while it closes, and a late response doesn't reach a later opening", async () => {
  const onSaved = jest.fn();
  const show = (day: string | null) => <Screen day={day} onSaved={onSaved} />;
  const answer = () =>
    act(async () => {
      answers.shift()?.();
      await new Promise((told) => setTimeout(told, 20));
    });
  const save = (name: string) => act(async () => void fireEvent.press(screen.getByText(name)));
  render(show(null), { wrapper: withCache().wrapper });
  expect(screen.toJSON()).toBeNull();

  screen.rerender(show("Push"));
  await save("Push");
  screen.rerender(show(null));
  expect(screen.getByText("Push")).toBeTruthy();
  screen.rerender(show("Pull"));
  await answer();
  expect(onSaved).not.toHaveBeenCalled();

  await save("Pull");
  await answer();
  await waitFor(() => expect(onSaved.mock.calls).toEqual([["Pull"]]));
});
