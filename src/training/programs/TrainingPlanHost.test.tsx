import { act, render, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { queryKeys } from "@/data/server/query-keys";
import type { Program } from "@/domain/training/records";
import { PROGRAM_LIST } from "@/hooks/training/own-plans";
import { programRepository } from "@/hooks/training/program-repository";
import { I18nProvider } from "@/i18n/provider";
import { toast } from "@/ui/notices/toast";
import { withCache } from "../../../test/with-cache";
import { ProgramDetailSheet } from "./ProgramDetailSheet";
import { QuickPlanFlow } from "./QuickPlanFlow";
import { TrainingPlanHost, type TrainingPlanHostProps } from "./TrainingPlanHost";

jest.mock("./ProgramDetailSheet", () => ({ ProgramDetailSheet: jest.fn(() => null) }));
jest.mock("./QuickPlanFlow", () => ({ QuickPlanFlow: jest.fn(() => null) }));

const list = jest.spyOn(programRepository, "listPrograms");
const told = jest.spyOn(toast, "info").mockReturnValue("");
const onClose = jest.fn();

const EMPTY: Program = { id: "empty", visibility: "private", _count: { routines: 0 } };
const FULL: Program = { id: "full", visibility: "private", _count: { routines: 2 } };
const OTHERS: Program = { id: "others", visibility: "public", createdById: "ben", _count: { routines: 2 } };

const sheet = () => jest.mocked(ProgramDetailSheet).mock.lastCall?.[0];
const quick = () => jest.mocked(QuickPlanFlow).mock.lastCall?.[0];
/** What is shown: the id of a program, "waiting" for one without an id yet, or "quick" for the quick plan. */
const shown = () =>
  quick()?.mode === "quick" ? "quick" : sheet()?.open ? (sheet()?.programId ?? "waiting") : "";

async function open(props: Partial<TrainingPlanHostProps> = {}, cached?: Program[]) {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { id: "ann" });
  // So old that it's refetched.
  client.setQueryData(queryKeys.programs(PROGRAM_LIST), cached, { updatedAt: 1 });
  const wrapper = ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <Cache>{children}</Cache>
    </I18nProvider>
  );
  render(<TrainingPlanHost open onClose={onClose} onStartRoutine={jest.fn()} {...props} />, { wrapper });
  await waitFor(() => expect(client.isFetching({ queryKey: ["programs"] })).toBe(0));
}

beforeEach(() => {
  jest.clearAllMocks();
});

test.each<[string, Program[], Partial<TrainingPlanHostProps>, string]>([
  ["the first program with days", [OTHERS, EMPTY, FULL], {}, "full"],
  ["a program without days, if there is no other", [OTHERS, EMPTY], {}, "empty"],
  ["the program asked for", [FULL], { initialProgramId: "empty" }, "empty"],
  ["a new plan, where there is none", [OTHERS], {}, "quick"],
  ["a new plan, when asked for", [FULL], { startMode: "quick" }, "quick"],
  ["no new plan to a coached client", [FULL], { startMode: "quick", canCreatePrograms: false }, "full"],
])("it shows %s", async (_, programs, props, expected) => {
  list.mockResolvedValue({ data: programs });
  await open(props);
  await waitFor(() => expect(shown()).toBe(expected));
  expect(onClose).not.toHaveBeenCalled();
});

test("a program that the client has switched to is the default from then on", async () => {
  const other: Program = { ...FULL, id: "other" };
  list.mockResolvedValue([FULL, other]);
  await open();
  await waitFor(() => expect(shown()).toBe("full"));
  act(() => sheet()?.onSwitchProgram?.("other"));
  expect(shown()).toBe("other");
  await open();
  await waitFor(() => expect(shown()).toBe("other"));
});

test("a coached client without a plan gets a message, and the sheet closes", async () => {
  list.mockResolvedValue([OTHERS]);
  await open({ canCreatePrograms: false });
  await waitFor(() => expect(told).toHaveBeenCalledTimes(1));
  expect(onClose).toHaveBeenCalledTimes(1);
});

test("if the list is known to be empty, a coached client gets only the message", async () => {
  list.mockResolvedValue([OTHERS]);
  await open({ canCreatePrograms: false }, []);
  expect(told).toHaveBeenCalledTimes(1);
  expect(jest.mocked(ProgramDetailSheet).mock.calls.filter(([{ open: isOpen }]) => isOpen)).toEqual([]);
});

test("a list of programs that can't be loaded isn't treated as empty", async () => {
  list.mockRejectedValue(new Error("down"));
  await open();
  await waitFor(() => expect(sheet()?.programList?.isFailed).toBe(true));
  expect(shown()).toBe("waiting");
});

test("leaving a new plan leads back to the program, or closes the sheet if it began with the new plan", async () => {
  list.mockResolvedValue([FULL]);
  await open();
  await waitFor(() => expect(shown()).toBe("full"));
  act(() => sheet()?.onCreateProgram?.());
  expect(shown()).toBe("quick");
  act(() => quick()?.onClose());
  expect(shown()).toBe("full");
  act(() => sheet()?.onCreateProgram?.());
  act(() => quick()?.onCreated?.({ id: "new" }, undefined));
  expect(shown()).toBe("new");
  expect(onClose).not.toHaveBeenCalled();

  await open({ startMode: "quick" });
  act(() => quick()?.onClose());
  expect(onClose).toHaveBeenCalledTimes(1);
});
