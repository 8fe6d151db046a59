import { render, screen, waitFor } from "@testing-library/react-native";
import { platform } from "@/data/server/endpoints/platform";
import { queryKeys } from "@/data/server/query-keys";
import { programRepository } from "@/hooks/training/program-repository";
import { trainingRepository } from "@/hooks/training/workout-logs";
import { I18nProvider } from "@/i18n/provider";
import { today } from "@/platform/today";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { withQueue } from "../../../test/with-queue";
import { DayTraining } from "./DayTraining";

const phone = withQueue();

test("“Muscle recovery” waits until the card above it is known, or couldn't be loaded", async () => {
  phone.client.setQueryDefaults(queryKeys.me, { staleTime: Number.POSITIVE_INFINITY });
  phone.client.setQueryData(queryKeys.me, { id: phone.owner });
  jest.spyOn(platform, "musculatureStatus").mockResolvedValue({ data: {} } as never);
  jest.spyOn(programRepository, "listRoutines").mockResolvedValue([]);
  const readPrograms = jest.spyOn(programRepository, "listPrograms").mockResolvedValue([]);
  let refuse: (error: Error) => void = () => undefined;
  jest.spyOn(trainingRepository, "listWorkoutLogs").mockReturnValue(
    new Promise((_, reject) => {
      refuse = reject;
    }),
  );
  render(
    <I18nProvider>
      <ThemeProvider>
        <DayTraining selectedIso={today()} />
      </ThemeProvider>
    </I18nProvider>,
    phone,
  );
  await waitFor(() => expect(readPrograms).toHaveBeenCalled());
  await waitFor(() => expect(phone.client.isFetching()).toBe(1));
  expect(screen.queryByText("Muscle recovery")).toBeNull();
  refuse(new Error("down"));
  await screen.findByText("Muscle recovery");
});
