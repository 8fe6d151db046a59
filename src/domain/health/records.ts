import type { Numeric } from "../records";

export interface SleepStage {
  stage: string;
  start: string;
  end: string;
}

/** One day of values from the phone's health platform. */
export interface HealthDay {
  date?: string;
  connected?: boolean;
  source?: string | null;
  targetSteps?: Numeric;
  steps?: number;
  activeCalories?: number;
  heartRateAvg?: number;
  floors?: number;
  sleepMinutes?: number;
  distanceKm?: number;
  exerciseMinutes?: number;
  restingHeartRate?: number;
  hrvMs?: number;
  bloodOxygenPercent?: number;
  respiratoryRate?: number;
  vo2Max?: number;
  bodyMassKg?: number;
  bodyFatPercent?: number;
  wristTemperatureCelsius?: number;
  mindfulMinutes?: number;
  waterLiters?: number;
  sleepStart?: string;
  sleepEnd?: string;
  menstrualFlow?: string;
  sleepStages?: SleepStage[];
  /** By field, the latest earlier value with its day. */
  latest?: Record<string, { value?: Numeric; date?: string } | null | undefined> | null;
}

/** Whether a health store is connected, and when it was last synced. */
export interface HealthStoreStatus {
  connected?: boolean;
  lastSyncAt?: string | null;
  latestDay?: HealthDay | null;
}
