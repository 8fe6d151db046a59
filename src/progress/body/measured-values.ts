import { BODY_MAP_SITES } from "@/domain/day/body-map-sites";
import type { Measurement } from "@/domain/day/records";
import { numberFormatFor } from "@/domain/formatters";
import { MEASUREMENT_VALUE_FIELDS } from "@/domain/health/measurement-days";
import { enteredNumber } from "@/domain/numbers";
import type { Translate } from "@/i18n/translate";
import { unbroken } from "@/i18n/unbroken";

type Field = (typeof MEASUREMENT_VALUE_FIELDS)[number];

export const GIRTHS: readonly Field[] = BODY_MAP_SITES.map(({ field }) => field);

function named(field: Exclude<Field, "notes">, number: string, t: Translate): string {
  switch (field) {
    case "weight":
      return `${t("app.progress.colWeight")} ${number} ${t("common.kg")}`;
    case "bodyFat":
      return `${t("progress.weight.bodyFat")} ${number}%`;
    case "height":
      return `${t("progress.bodyMap.stats.height")} ${number} ${t("progress.bodyMap.unit")}`;
    default:
      return `${t(`progress.bodyMap.sites.${field}`)} ${number} ${t("progress.bodyMap.unit")}`;
  }
}

/** The values of a check-in: "Weight 80.5 kg · Waist 82 cm". A line ends after a dot. Empty without any. */
export function measuredValues(
  day: Measurement,
  language: string,
  t: Translate,
  fields: readonly Field[] = MEASUREMENT_VALUE_FIELDS,
): string {
  const tenths = numberFormatFor(language, { decimals: 1 });
  const values = fields.flatMap((field) => {
    if (field === "notes") return day.notes ? [`${t("app.progress.note")}: ${day.notes}`] : [];
    const value = enteredNumber(day[field]);
    return value === null ? [] : [unbroken(named(field, tenths.format(value), t))];
  });
  return values.join("\u00a0· ");
}
