import { fireEvent, render, screen } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { I18nProvider } from "@/i18n/provider";
import { ThemeProvider } from "../../theme/ThemeProvider";
import { CoachLibraryTable, type CoachLibraryTableProps } from "./CoachLibraryTable";

interface Plan {
  id: string;
  title: string;
  days?: number;
}

const plans: Plan[] = [
  { id: "1", title: "Strength", days: 3 },
  { id: "2", title: "" },
];
function Providers({ children }: { children: ReactNode }) {
  return (
    <I18nProvider>
      <ThemeProvider>{children}</ThemeProvider>
    </I18nProvider>
  );
}
const show = (props: Partial<CoachLibraryTableProps<Plan>>) =>
  render(
    <CoachLibraryTable
      icon="ph-barbell"
      rows={plans}
      emptyMessage="No plans"
      searchPlaceholder="Search plans"
      getTitle={({ title }) => title}
      columns={[
        { key: "days", label: "Days", format: ({ days }) => days && `${days} days`, render: () => "drawn" },
      ]}
      {...props}
    />,
    { wrapper: Providers },
  );

test("a row with a short text shows no rendered values, and a row without a title can be opened", () => {
  const onOpen = jest.fn();
  show({ onOpen });
  expect(screen.getByText("3 days")).toBeTruthy();
  expect(screen.getAllByText("drawn")).toHaveLength(1);
  fireEvent.press(screen.getByText("—"));
  expect(onOpen).toHaveBeenCalledWith(plans[1]);
});

test("a failed load never looks like an empty list, and keeps the existing rows", () => {
  const onRetry = jest.fn();
  show({ rows: [], loadError: "Plans could not be read", onRetry });
  expect(screen.queryByText("No plans")).toBeNull();
  fireEvent.press(screen.getByRole("button"));
  expect(onRetry).toHaveBeenCalledTimes(1);
  show({ loadError: "Plans could not be read" });
  expect(screen.getByText("Strength")).toBeTruthy();
});

test("a long press offers what can be done with the record, and nothing that is switched off", () => {
  const action = (label: string) => ({ key: label, label, onClick: jest.fn() });
  show({ getActions: () => [action("Copy"), null, { ...action("Delete"), disabled: true }] });
  fireEvent(screen.getByText("Strength"), "longPress");
  expect(screen.getAllByRole("menuitem")).toHaveLength(1);
  expect(screen.getByText("Copy")).toBeTruthy();
});
