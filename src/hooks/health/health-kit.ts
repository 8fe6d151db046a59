import type { HealthNumberField } from "@/domain/day/day-metrics";
import type { HealthReading } from "./health-reader";

// Apple's health store, for a build that has one. This app runs on Android and in the browser, where there is none.

interface QuantityRow {
  field: HealthNumberField;
  identifier: string;
  unit: string;
  of: "sum" | "average" | "latest";
  /** For figures that the store keeps as fractions. */
  scale?: number;
}

// Ready for use: no screen needs it yet.
// biome-ignore format: a table
export const HEALTH_KIT_QUANTITIES: readonly QuantityRow[] = [
  { field: "steps", identifier: "HKQuantityTypeIdentifierStepCount", unit: "count", of: "sum" },
  { field: "activeCalories", identifier: "HKQuantityTypeIdentifierActiveEnergyBurned", unit: "kcal", of: "sum" },
  { field: "distanceKm", identifier: "HKQuantityTypeIdentifierDistanceWalkingRunning", unit: "km", of: "sum" },
  { field: "floors", identifier: "HKQuantityTypeIdentifierFlightsClimbed", unit: "count", of: "sum" },
  { field: "exerciseMinutes", identifier: "HKQuantityTypeIdentifierAppleExerciseTime", unit: "min", of: "sum" },
  { field: "waterLiters", identifier: "HKQuantityTypeIdentifierDietaryWater", unit: "L", of: "sum" },
  { field: "heartRateAvg", identifier: "HKQuantityTypeIdentifierHeartRate", unit: "count/min", of: "average" },
  { field: "restingHeartRate", identifier: "HKQuantityTypeIdentifierRestingHeartRate", unit: "count/min", of: "average" },
  { field: "hrvMs", identifier: "HKQuantityTypeIdentifierHeartRateVariabilitySDNN", unit: "ms", of: "average" },
  { field: "bloodOxygenPercent", identifier: "HKQuantityTypeIdentifierOxygenSaturation", unit: "%", of: "average", scale: 100 },
  { field: "respiratoryRate", identifier: "HKQuantityTypeIdentifierRespiratoryRate", unit: "count/min", of: "average" },
  { field: "vo2Max", identifier: "HKQuantityTypeIdentifierVO2Max", unit: "ml/(kg*min)", of: "latest" },
  { field: "bodyMassKg", identifier: "HKQuantityTypeIdentifierBodyMass", unit: "kg", of: "latest" },
  { field: "bodyFatPercent", identifier: "HKQuantityTypeIdentifierBodyFatPercentage", unit: "%", of: "latest", scale: 100 },
  { field: "wristTemperatureCelsius", identifier: "HKQuantityTypeIdentifierAppleSleepingWristTemperature", unit: "degC", of: "average" },
];

// Ready for use: no screen needs it yet.
export const HEALTH_KIT_CATEGORIES = {
  sleep: "HKCategoryTypeIdentifierSleepAnalysis",
  mindfulMinutes: "HKCategoryTypeIdentifierMindfulSession",
  menstrualFlow: "HKCategoryTypeIdentifierMenstrualFlow",
} as const;

export const isHealthKitAvailable = (): boolean => false;
// Ready for use: no screen needs it yet.
export const requestHealthKitAuthorization = async (): Promise<boolean> => false;
// Ready for use: no screen needs it yet.
export const readHealthKitDaily = async (_count: number): Promise<HealthReading> => ({
  days: [],
  failed: [],
});
