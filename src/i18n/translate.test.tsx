import { act, renderHook } from "@testing-library/react-native";
import { getLocales } from "expo-localization";
import { deviceStorage } from "@/platform/storage/device-storage";
import { translateOutsideReact } from "./locale";
import { I18nProvider, useI18n } from "./provider";
import { type LanguageCode, type TextKey, textList, tField, translate } from "./translate";

jest.mock("expo-localization", () => ({ getLocales: jest.fn(() => [{ languageCode: "fr" }]) }));

const devicePrefers = (languageCode: string | null) =>
  jest.mocked(getLocales).mockReturnValue([{ languageCode }] as never);

beforeEach(() => {
  deviceStorage.removeItem("korvane.locale");
  devicePrefers("fr");
});

/** A restarted app, which reads the device's language again. */
function startedApp(): typeof import("./locale") {
  let app = {} as typeof import("./locale");
  jest.isolateModules(() => {
    app = require("./locale");
  });
  return app;
}

test.each([
  [null, "fr", "en"],
  [null, "de", "de"],
  ["de", "ar", "de"],
  ["fr", "ar", "ar"],
  [null, null, "en"],
])("with %s saved on a device in %s the app speaks %s", (saved, device, expected) => {
  if (saved) deviceStorage.setItem("korvane.locale", saved);
  devicePrefers(device);
  expect(startedApp().currentLocale()).toBe(expected);
});

test("a device whose language is changed meanwhile speaks one language until the next start", () => {
  devicePrefers("de");
  const app = startedApp();
  expect(app.currentLocale()).toBe("de");
  devicePrefers("ar");
  expect(app.currentLocale()).toBe("de");
});

test("unknown keys and placeholders stay visible, groups and the list keep their form", () => {
  expect(translate("de", "no.such.key" as TextKey)).toBe("no.such.key");
  expect(translate("en", "app.day.minutesShort", {})).toContain("{minutes}");
  expect(translate("en", "app.shell.tabs" as TextKey)).toMatchObject({ more: "Fitness" });
  expect(translateOutsideReact("app.shell.tabs" as TextKey)).toBe("app.shell.tabs");
  expect(textList("de", "app.day.weekdaysShort")[0]).toBe("So");
  expect(translateOutsideReact("recipes.servingsCount", { count: 1 })).toBe("1 servings");
});

test.each([
  [undefined, ""],
  [{ de: "Reis", en: "Rice" }, "Reis"],
  [{ en: "Rice", fr: "Riz" }, "Rice"],
  [{ fr: "Riz" }, "Riz"],
  [{ de: "", en: "Rice" }, ""],
  [{}, ""],
  ['{"de":"Reis"}', '{"de":"Reis"}'],
])("the German name in %j is %j", (name, expected) => {
  expect(tField(name, "de")).toBe(expected);
});

test("a chosen language shows at once, is kept, and says when its direction needs a restart", () => {
  const { result } = renderHook(useI18n, { wrapper: I18nProvider });
  const choose = (code: string) => {
    let needsRestart = false;
    act(() => {
      needsRestart = result.current.setLocale(code as LanguageCode).needsRestart;
    });
    return needsRestart;
  };
  expect(result.current.hasSavedLocale).toBe(false);
  expect(choose("fr")).toBe(false);
  expect(result.current.locale).toBe("en");
  expect(choose("ar")).toBe(true);
  expect([result.current.dir, result.current.t("cancel")]).toEqual(["rtl", "إلغاء"]);
  expect(choose("de")).toBe(false);
  expect([result.current.hasSavedLocale, deviceStorage.getItem("korvane.locale")]).toEqual([true, "de"]);
});
