import { act, render, screen, waitFor } from "@testing-library/react-native";
import { clearStartWorkoutRequest, useStartWorkoutRequest } from "@/frame/start-workout";
import { programRepository } from "@/hooks/training/program-repository";
import { I18nProvider } from "@/i18n/provider";
import { blockRestart } from "@/platform/lifecycle/restart-block";
import { rememberRoutePath } from "@/platform/route-memory";
import { Sheet } from "@/ui/sheet/Sheet";
import { SheetHost } from "@/ui/sheet/SheetHost";
import { Text } from "@/ui/Text";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withCache } from "../../test/with-cache";
import { useStartFromTab } from "./use-start-from-tab";

const HIDDEN_TOO = { includeHiddenElements: true };
const LEGS = { id: "legs", exercises: [{ id: "squat" }] };

function Tab() {
  const { start, isStarting } = useStartFromTab("/train", 2);
  const asked = useStartWorkoutRequest();
  const shown = isStarting ? "starting" : asked ? `${asked.routine?.id} ${asked.dayIndex}` : "waiting";
  return <Text onPress={() => start(LEGS)}>{shown}</Text>;
}

type Happening = "a message goes out" | "another tab" | "a sheet" | "a page";

test.each<[Happening, string]>([
  ["a message goes out", "legs 2"],
  ["another tab", "waiting"],
  ["a sheet", "waiting"],
  ["a page", "waiting"],
])("a loaded workout starts unless the user has moved on: %s", async (happening, expected) => {
  let answer: () => void = () => undefined;
  jest.spyOn(programRepository, "getRoutine").mockReturnValue(
    new Promise((resolve) => {
      answer = () => resolve(LEGS);
    }),
  );
  rememberRoutePath("/train");
  clearStartWorkoutRequest();
  const { wrapper } = withCache();
  const app = (open?: Happening) => (
    <I18nProvider>
      <ThemeProvider>
        <SheetHost>
          <Tab />
          <Sheet open={open === "a sheet"} />
          <Sheet screen open={open === "a page"} onClose={() => undefined} />
        </SheetHost>
      </ThemeProvider>
    </I18nProvider>
  );
  render(app(), { wrapper });
  act(() => screen.getByText("waiting").props.onPress());
  await screen.findByText("starting");
  const release = happening === "a message goes out" ? blockRestart() : undefined;
  if (happening === "another tab") rememberRoutePath("/day");
  screen.rerender(app(happening));
  await act(async () => answer());
  await waitFor(() => expect(screen.queryByText("starting", HIDDEN_TOO)).toBeNull());
  screen.getByText(expected, HIDDEN_TOO);
  release?.();
});
