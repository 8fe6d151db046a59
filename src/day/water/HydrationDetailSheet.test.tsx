import { fireEvent, render, screen } from "@testing-library/react-native";
import { LogCountDialog } from "@/logging/drinks/LogCountDialog";
import { InApp } from "../../../test/InApp";
import { HydrationDetailSheet } from "./HydrationDetailSheet";

jest.mock("@/hooks/display-units", () => ({ useDisplayUnits: () => "metric" }));
jest.mock("@/logging/drinks/use-drinks", () => ({ useDrinks: () => ({}) }));
jest.mock("@/logging/drinks/LogCountDialog", () => ({ LogCountDialog: jest.fn(() => null) }));

test("the form of a drink stays while its sheet closes", () => {
  const notes = JSON.stringify({ drinks: [{ id: "tea", liters: 0.25 }] });
  render(<HydrationDetailSheet open onClose={jest.fn()} isoDate="2026-03-20" notes={notes} />, {
    wrapper: InApp,
  });
  fireEvent.press(screen.getByLabelText(/^Tea/));
  const form = screen.UNSAFE_getByType(LogCountDialog);
  fireEvent(form, "close");
  screen.UNSAFE_getByType(LogCountDialog);
});
