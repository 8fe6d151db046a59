import { act, render } from "@testing-library/react-native";
import { users } from "@/data/server/endpoints/users";
import { I18nProvider } from "@/i18n/provider";
import { withCache } from "../../../test/with-cache";
import { LanguageSync } from "./push-services";

test("a refused language is sent again a minute later at the earliest", async () => {
  jest.useFakeTimers();
  const update = jest.spyOn(users, "updateMe").mockRejectedValue(new Error("No"));
  const { wrapper: Cache } = withCache();
  let readAt = 0;
  const readAgain = () => (
    <Cache>
      <I18nProvider>
        <LanguageSync user={{ id: "mia", language: "de" }} readAt={readAt++} />
      </I18nProvider>
    </Cache>
  );
  const { rerender } = render(readAgain());
  const pass = async (seconds: number) => {
    for (let second = 0; second < seconds; second++) {
      await act(() => jest.advanceTimersByTimeAsync(1000));
      rerender(readAgain());
    }
  };
  await pass(55);
  expect(update).toHaveBeenCalledTimes(1);
  await pass(10);
  expect(update).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});
