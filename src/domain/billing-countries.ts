import type { TextKey } from "@/i18n/translate";

const COUNTRY_CODES = [
  "DE",
  "AT",
  "CH",
  "IQ",
  "SA",
  "AE",
  "EG",
  "JO",
  "KW",
  "BH",
  "QA",
  "GB",
  "US",
  "FR",
  "NL",
  "TR",
] as const;

/** The countries that a company can choose. */
export const BILLING_COUNTRIES = COUNTRY_CODES.map((code) => ({
  code,
  labelKey: `billing.countries.${code}` satisfies TextKey,
}));

const COUNTRIES_BY_CURRENCY = {
  eur: "AT BE CY DE EE ES FI FR GR IE IT LT LU LV MT NL PT SI SK",
  aed: "AE",
  aud: "AU",
  bhd: "BH",
  cad: "CA",
  chf: "CH",
  czk: "CZ",
  dkk: "DK",
  egp: "EG",
  gbp: "GB",
  iqd: "IQ",
  jod: "JO",
  jpy: "JP",
  kwd: "KW",
  lbp: "LB",
  nok: "NO",
  nzd: "NZ",
  omr: "OM",
  pln: "PL",
  qar: "QA",
  sar: "SA",
  sek: "SE",
  try: "TR",
  usd: "US",
};

const CURRENCIES: ReadonlyMap<string, string> = new Map(
  Object.entries(COUNTRIES_BY_CURRENCY).flatMap(([currency, countries]) =>
    countries.split(" ").map((country) => [country, currency] as const),
  ),
);

/** The code as it is stored, in upper case; null if it is invalid. */
export function normalizeCountryCode(value: unknown): string | null {
  const code = String(value || "")
    .trim()
    .toUpperCase();
  return /^[A-Z]{2}$/.test(code) ? code : null;
}

export const currencyFromCountry = (country: unknown): string =>
  CURRENCIES.get(normalizeCountryCode(country) ?? "") ?? "eur";

// Ready for use: no screen needs it yet.
/** The code as it is stored, in lower case; the unchanged fallback if it is invalid. */
export function normalizeCurrency(value: unknown, fallback = "eur"): string {
  const code = String(value || fallback)
    .trim()
    .toLowerCase();
  return /^[a-z]{3}$/.test(code) ? code : fallback;
}
