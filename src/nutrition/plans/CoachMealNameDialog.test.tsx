import { fireEvent, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { CoachMealNameDialog } from "./CoachMealNameDialog";

test("while a meal's name is being saved it can't be changed, but the dialog can be closed", () => {
  const onClose = jest.fn();
  const dialog = (isPending: boolean) => (
    <I18nProvider>
      <ThemeProvider>
        <SheetHost>
          <CoachMealNameDialog
            open
            mode="create"
            isPending={isPending}
            onClose={onClose}
            onSave={jest.fn()}
          />
        </SheetHost>
      </ThemeProvider>
    </I18nProvider>
  );
  render(dialog(false));
  const name = () => screen.getByPlaceholderText(/./).props.value;
  fireEvent.press(screen.getByText("Lunch"));
  expect(name()).toBe("Lunch");
  screen.rerender(dialog(true));
  fireEvent.press(screen.getByText("Dinner"));
  expect(name()).toBe("Lunch");
  fireEvent.press(screen.getByLabelText("Close"));
  expect(onClose).toHaveBeenCalledTimes(1);
});
