import { act, renderHook, waitFor } from "@testing-library/react-native";
import type { ReactNode } from "react";
import { authClient } from "@/data/server/auth-client";
import { queryKeys } from "@/data/server/query-keys";
import { toIsoDate } from "@/domain/dates";
import { useHealthWeek } from "@/hooks/health/health-week";
import { I18nProvider } from "@/i18n/provider";
import { DEMO_PASSWORD as password } from "../../../dev-platform/demo/accounts";
import { runningPlatform } from "../../../test/running-platform";
import { withCache } from "../../../test/with-cache";
import { useOverview } from "./use-overview";

const platform = runningPlatform();

test("fetching the same week again keeps the overview object, so that no card renders again", async () => {
  await authClient.signIn.username({ username: "mia", password });
  const { client, wrapper: Cache } = withCache();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <I18nProvider>
      <Cache>{children}</Cache>
    </I18nProvider>
  );
  const today = toIsoDate(new Date());
  const drawn: { isRefetching: boolean; overview: unknown }[] = [];
  const { result } = renderHook(
    () => {
      const week = useHealthWeek(today);
      drawn.push({ isRefetching: week.isRefetching, overview: useOverview(week, today) });
      return week;
    },
    { wrapper },
  );
  await waitFor(() => expect([result.current.isComplete, client.isFetching()]).toEqual([true, 0]));
  const before = drawn.at(-1);
  drawn.length = 0;
  await platform.control.fault({ path: "/daily-logs/history", delay: 300 });
  act(() => void client.invalidateQueries({ queryKey: queryKeys.dailyLogsAll }));
  await waitFor(() => expect(drawn.at(-1)?.isRefetching).toBe(true));
  await waitFor(() => expect(drawn.at(-1)?.isRefetching).toBe(false));
  expect(drawn.every(({ overview }) => overview === before?.overview)).toBe(true);
});
