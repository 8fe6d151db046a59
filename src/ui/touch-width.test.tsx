import { render, screen } from "@testing-library/react-native";
import type { ReactElement } from "react";
import { InApp } from "../../test/InApp";
import { Checkbox } from "./Checkbox";
import { SheetBackButton } from "./sheet/SheetBackButton";
import { SheetCloseButton } from "./sheet/SheetCloseButton";

const nothing = () => {};

test.each<[string, number, ReactElement]>([
  ["Close", 36, <SheetCloseButton key="close" onPress={nothing} />],
  ["Back", 36, <SheetBackButton key="back" onPress={nothing} />],
  ["Anna", 22, <Checkbox key="box" accessibilityLabel="Anna" onChange={nothing} />],
])("%s stands alone: a thumb finds it from the sides too", (name, width, control) => {
  render(control, { wrapper: InApp });
  const { left = 0, right = 0 } = screen.getByLabelText(name).props.hitSlop;
  expect(left + width + right).toBeGreaterThanOrEqual(44);
});
