import { render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { Text } from "react-native";
import { SlidingStep } from "./SlidingStep";

let drawn = 0;
function Answer({ text }: { text: string }) {
  const [id] = useState(() => ++drawn);
  return <Text>{`${text} ${id}`}</Text>;
}

test("a step keeps what was entered while it stays, and the next one begins anew", () => {
  const step = (stepKey: string, text: string) => (
    <SlidingStep stepKey={stepKey} direction="back">
      <Answer text={text} />
    </SlidingStep>
  );
  const { rerender } = render(step("name", "first"));
  rerender(step("name", "second"));
  expect(screen.getByText("second 1")).toBeTruthy();
  rerender(step("goal", "third"));
  expect(screen.getByText("third 2")).toBeTruthy();
  expect(screen.queryByText(/second/)).toBeNull();
  rerender(step("goal", "fourth"));
  expect(screen.getByText("fourth 2")).toBeTruthy();
});
