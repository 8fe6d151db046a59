import { render, screen } from "@testing-library/react-native";
import type { ComponentProps } from "react";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { ProgramDialogs } from "./ProgramDialogs";

test("the plan chooser lists all programs of a client: each new workout adds one", () => {
  const programs = Array.from({ length: 12 }, (_, at) => ({ id: `${at}`, title: `Plan ${at}` }));
  const props = {
    dialogs: { opened: "choice", open: jest.fn(), close: jest.fn() },
    programId: "0",
    program: null,
    nameOf: (program: { title?: string } | null) => program?.title ?? "",
    menu: [],
    days: [],
    newDay: {},
    onDayChanged: jest.fn(),
    switchablePrograms: programs,
  } as unknown as ComponentProps<typeof ProgramDialogs>;
  render(
    <InApp>
      <ProgramDialogs {...props} />
    </InApp>,
    withCache(),
  );
  expect(screen.getAllByText(/^Plan /)).toHaveLength(12);
});
