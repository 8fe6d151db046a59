import { fireEvent, render, screen } from "@testing-library/react-native";
import { InApp } from "../../../test/InApp";
import { CompanyDeleteDialog } from "./CompanyDeleteDialog";

const COMPANY = { name: " North  Light ", coachCount: 8 };

function ask() {
  const onConfirm = jest.fn();
  const dialog = (open: boolean) => (
    <InApp>
      <CompanyDeleteDialog
        company={COMPANY}
        open={open}
        onClose={jest.fn()}
        onConfirm={onConfirm}
        isDeleting={false}
      />
    </InApp>
  );
  render(dialog(true));
  return { onConfirm, show: (open: boolean) => screen.rerender(dialog(open)) };
}

const press = (name: string | RegExp) => fireEvent.press(screen.getByRole("button", { name }));
const field = () => screen.getByLabelText("Company name");

test("deletes only after the name was typed as it is stored, with or without blanks around it", () => {
  const { onConfirm } = ask();
  screen.getByText(/Delete 8 coach/);
  screen.getByText(/Delete 0 client/);
  press(/I understand/);
  press("Delete forever");
  for (const wrong of ["north  light", "North Light", "North"]) {
    fireEvent.changeText(field(), wrong);
    screen.getByText("Name does not match");
    press("Delete forever");
  }
  expect(onConfirm).not.toHaveBeenCalled();
  fireEvent.changeText(field(), "North  Light  ");
  expect(screen.queryByText("Name does not match")).toBeNull();
  press("Delete forever");
  expect(onConfirm.mock.calls).toEqual([[COMPANY.name]]);
});

test("keeps what was typed on the way back, and begins anew with each opening", () => {
  const { show } = ask();
  press(/I understand/);
  fireEvent.changeText(field(), "North");
  press("Back");
  press(/I understand/);
  expect(field().props.value).toBe("North");
  show(false);
  show(true);
  press(/I understand/);
  expect(field().props.value).toBe("");
});
