import { numberOrZero } from "../numbers";

/** How weights and volumes are shown. They are always stored in kilograms and litres. */
export type UnitSystem = "metric" | "imperial";

const KG_PER_LB = 0.45359237;
const LITERS_PER_FL_OZ = 0.0295735;

export const unitSystemFrom = (stored: unknown): UnitSystem =>
  stored === "imperial" ? "imperial" : "metric";

export const isImperialUnits = (units: unknown): boolean => units === "imperial";

// None of these functions round: that is left to the display.
export const kgToLb = (kilograms: unknown): number => numberOrZero(kilograms) / KG_PER_LB;
// Ready for use: no screen needs it yet.
export const lbToKg = (pounds: unknown): number => numberOrZero(pounds) * KG_PER_LB;
export const litersToFlOz = (liters: unknown): number => numberOrZero(liters) / LITERS_PER_FL_OZ;
// Ready for use: no screen needs it yet.
export const flOzToLiters = (ounces: unknown): number => numberOrZero(ounces) * LITERS_PER_FL_OZ;
export const celsiusToFahrenheit = (celsius: number): number => celsius * 1.8 + 32;
