import {
  BILLING_COUNTRIES,
  currencyFromCountry,
  normalizeCountryCode,
  normalizeCurrency,
} from "./billing-countries";

test("knows a country however it is written, and its currency", () => {
  expect([" at ", "AUT", "", null].map(normalizeCountryCode)).toEqual(["AT", null, null, null]);
  expect(["iq", "BR", "", undefined].map(currencyFromCountry)).toEqual(["iqd", "eur", "eur", "eur"]);
  expect(BILLING_COUNTRIES.map(({ code }) => currencyFromCountry(code)).join(" ")).toBe(
    "eur eur chf iqd sar aed egp jod kwd bhd qar gbp usd eur eur try",
  );
});

test("falls back for what is no currency", () => {
  expect(normalizeCurrency(" USD ")).toBe("usd");
  expect(normalizeCurrency("", "CHF")).toBe("chf");
  expect(normalizeCurrency("us", "CHF")).toBe("CHF");
});
