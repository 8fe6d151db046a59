import { fireEvent, render, screen } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { SupplementPlanBuilder } from "./SupplementPlanBuilder";

const nothing = () => undefined;
const builder = (saving: boolean) => (
  <I18nProvider>
    <ThemeProvider>
      <SupplementPlanBuilder
        entries={[{ supplementId: "zinc", supplement: null, dosage: "15 mg", timing: "evening", notes: "" }]}
        onChange={nothing}
        catalogue={[]}
        catalogueLoading={false}
        hint=""
        onClose={nothing}
        onSave={nothing}
        canSave
        saving={saving}
      />
    </ThemeProvider>
  </I18nProvider>
);

test("only a save of its own keeps the list in view, not one of an earlier opening", () => {
  const add = () => fireEvent.press(screen.getAllByLabelText("Add supplement")[0]!);
  const catalogue = () => screen.queryByPlaceholderText("Search supplements");
  const { rerender } = render(builder(true));
  add();
  expect(catalogue()).toBeOnTheScreen();
  fireEvent.press(screen.getByLabelText("Back"));
  rerender(builder(false));
  fireEvent.press(screen.getByText("Save"));
  rerender(builder(true));
  add();
  expect(catalogue()).toBeNull();
});
