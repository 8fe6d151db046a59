import { dateFormatFor, labelsWithYear, numberFormatFor } from "./formatters";

test("numbers read as their language writes them, with Western digits", () => {
  const write = (language: string) => numberFormatFor(language, { decimals: 1 }).format(12345.67);
  expect(["en", "de", "ar"].map(write)).toEqual(["12,345.7", "12.345,7", "12,345.7"]);
  expect(numberFormatFor("en", { compact: true }).format(12345)).toBe("12.3K");
  expect(numberFormatFor("en", { compact: true })).toBe(numberFormatFor("en", { compact: true }));
});

test("an engine without short numbers or Latin digits still gives readable ones", () => {
  const { NumberFormat } = Intl;
  const arabicDigits = (text: string) =>
    text.replace(/\d/g, (digit) => String.fromCharCode(0x660 + Number(digit)));
  jest.spyOn(Intl, "NumberFormat").mockImplementation(((
    locale: string,
    options: Intl.NumberFormatOptions,
  ) => {
    const { notation, ...known } = options;
    const real = new NumberFormat(locale, known);
    return {
      format: (value: number) =>
        locale.startsWith("ar") ? arabicDigits(real.format(value)) : real.format(value),
    };
  }) as never);
  jest.isolateModules(() => {
    const fresh = require("./formatters") as typeof import("./formatters");
    expect(fresh.numberFormatFor("en", { compact: true }).format(12345)).toBe("12,345");
    expect(fresh.numberFormatFor("ar").format(12345)).toBe("12,345");
  });
  jest.restoreAllMocks();
});

test("the end of an appointment that lasts a trillion minutes is a dash, not an error", () => {
  const end = new Date(Date.now() + 1e12 * 60_000);
  expect(dateFormatFor("en", { hour: "2-digit" }).format(end)).toBe("—");
});

test("dates that span more than 300 days bear their year", () => {
  const [first, last] = [new Date(2025, 0, 5), new Date(2025, 9, 31)];
  const labels = (days: number) =>
    labelsWithYear([first, last, new Date(2025, 0, 5 + days)], "en")?.join(" · ");
  expect([labels(300), labels(350)]).toEqual([undefined, "Jan ’25 · Oct ’25 · Dec ’25"]);
});
