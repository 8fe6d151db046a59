import { renderHook } from "@testing-library/react-native";
import { I18nProvider } from "@/i18n/provider";
import { writeDeviceItem } from "@/platform/storage/device-storage";
import { useSpokenFigures } from "./spoken-figures";

test.each([
  ["de", "1,550 / 2,050.5 kcal.", "1.550 / 2.050,5 kcal."],
  ["en", "1,550 kcal", undefined],
])("in %s %j is said as %j", (language, shown, said) => {
  writeDeviceItem("korvane.locale", language);
  expect(renderHook(useSpokenFigures, { wrapper: I18nProvider }).result.current(shown)).toBe(said);
});
