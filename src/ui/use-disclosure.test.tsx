import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";
import { useDisclosure } from "./use-disclosure";

const answers: (() => void)[] = [];

function AmountSheet({ food, onClose }: { food: string | null; onClose: () => void }) {
  const save = async () => {
    await new Promise<void>((done) => answers.push(done));
    onClose();
  };
  return <Text onPress={save}>{food ?? "closed"}</Text>;
}

function Foods() {
  const { opened, open, close } = useDisclosure<string>();
  return (
    <>
      <Text onPress={() => open("oats")}>open</Text>
      <Text onPress={close}>close</Text>
      <AmountSheet food={opened} onClose={close} />
    </>
  );
}

test("a late response closes only the opening it belongs to, not a later one of the same sheet", async () => {
  render(<Foods />);
  const press = (label: string) => fireEvent.press(screen.getByText(label));
  const answer = (index: number) => act(async () => answers[index]?.());

  press("open");
  press("oats");
  press("close");
  press("open");
  press("oats");
  await answer(0);
  expect(screen.getByText("oats")).toBeTruthy();
  await answer(1);
  expect(screen.getByText("closed")).toBeTruthy();

  // The answer to the first comes last.
  press("open");
  press("oats");
  press("close");
  press("open");
  press("oats");
  await answer(3);
  expect(screen.getByText("closed")).toBeTruthy();
  press("open");
  await answer(2);
  expect(screen.getByText("oats")).toBeTruthy();
});
