import { render, screen } from "@testing-library/react-native";
import { InApp } from "../../test/InApp";
import { Button } from "./Button";
import { Dialog } from "./Dialog";
import { RowName } from "./row-name";

test("a row's button says which row it means, and one in a dialog over it doesn't", () => {
  render(
    <RowName value="Banana">
      <Button>Delete</Button>
      <Dialog open title="Leave?" actions={<Button>Cancel</Button>} />
    </RowName>,
    { wrapper: InApp },
  );
  const saidBy = (name: string) =>
    screen.getByRole("button", { name, includeHiddenElements: true }).props.accessibilityValue;
  expect(saidBy("Delete")).toEqual({ text: "Banana" });
  expect(saidBy("Cancel")?.text).toBeFalsy();
});
