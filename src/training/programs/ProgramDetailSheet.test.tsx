import { render, screen } from "@testing-library/react-native";
import { ProgramDetail } from "./ProgramDetail";
import { ProgramDetailSheet } from "./ProgramDetailSheet";

jest.mock("./ProgramDetail", () => ({ ProgramDetail: jest.fn(() => null) }));

test("the sheet keeps its program while it closes, even if `programId` is null by then", () => {
  const show = (programId: string | null) => (
    <ProgramDetailSheet open={programId !== null} programId={programId} onClose={jest.fn()} />
  );
  const shown = () => jest.mocked(ProgramDetail).mock.lastCall?.[0].programId;
  render(show("strong"));
  screen.rerender(show(null));
  expect(shown()).toBe("strong");
  screen.rerender(show("light"));
  expect(shown()).toBe("light");
});
