import type { LocalizedText } from "@/i18n/translate";
import { typedFigure } from "../numbers";
import type { Numeric } from "../records";

// The platform's food recognition: the superadmin's settings, its costs, and the foods reported as doubtful.

const COUNT = 0;
const MONEY = 2;
const FRACTION = 6;

/** The numbers among the settings, with the decimals that a typed one may have. */
const DECIMALS = {
  matchConfidenceThreshold: FRACTION,
  rejectedSimilarityThreshold: FRACTION,
  lowUsageWindowDays: COUNT,
  lowUsageMaxLogs: COUNT,
  lowUsageFlagBatchSize: COUNT,
  inputTokenPricePerMillion: FRACTION,
  outputTokenPricePerMillion: FRACTION,
  rateLimitMaxRequests: COUNT,
  rateLimitWindowMinutes: COUNT,
  imageScanDailyLimit: COUNT,
  monthlySpendCapUsd: MONEY,
  previewDailyAiLimit: COUNT,
} as const;

export const SETTING_TEXTS = [
  "activeProvider",
  "activeModel",
  "identifyPromptTemplate",
  "fallbackPromptTemplate",
] as const;

export type TextSetting = (typeof SETTING_TEXTS)[number];
export type NumberSetting = keyof typeof DECIMALS;
export const SETTING_NUMBERS = Object.keys(DECIMALS) as NumberSetting[];

export type AiContextConfig = Partial<Record<TextSetting, string | null> & Record<NumberSetting, Numeric>>;

/** The settings as they are typed. */
export type AiContextDraft = Record<TextSetting | NumberSetting, string>;

export const draftFromConfig = (config: AiContextConfig): AiContextDraft =>
  Object.fromEntries(
    [...SETTING_TEXTS, ...SETTING_NUMBERS].map((name) => [name, String(config[name] ?? "")]),
  ) as AiContextDraft;

const isNumberSetting = (name: string): name is NumberSetting => name in DECIMALS;

const typedSetting = (name: NumberSetting, text: string) => typedFigure(text, DECIMALS[name]);

/** The changed numbers that are invalid or negative. Unchanged ones aren't checked. */
export const unreadableSettings = (changes: Partial<AiContextDraft>): ReadonlySet<string> =>
  new Set(
    Object.entries(changes).flatMap(([name, text]) =>
      isNumberSetting(name) && typedSetting(name, text) === undefined ? [name] : [],
    ),
  );

/** The changed settings in the form in which the server stores them. An emptied number becomes 0. */
export const settingsFrom = (changes: Partial<AiContextDraft>): AiContextConfig =>
  Object.fromEntries(
    Object.entries(changes).map(([name, text]) => [
      name,
      isNumberSetting(name) ? (typedSetting(name, text) ?? 0) : text,
    ]),
  );

/** The server accepts the settings only as a whole: its own, with the changes applied. */
export const mergedSettings = (stored: AiContextConfig, changes: AiContextConfig): AiContextConfig =>
  Object.fromEntries(
    [...SETTING_TEXTS, ...SETTING_NUMBERS].map((name) => {
      const value = { ...stored, ...changes }[name];
      return [name, isNumberSetting(name) ? Number(value ?? 0) : (value ?? "")];
    }),
  );

export interface AiContextUsage {
  totalCostThisMonth?: number;
  /** Shares are fractions of 1. */
  cacheHitRate?: number;
  matchRate?: number;
  fallbackRate?: number;
  spendCapEnabled?: boolean;
  spendCapReached?: boolean;
  spendCapUsd?: number;
  spendCapUsedRatio?: number;
  providerKeys?: { provider?: string; envVar?: string; configured?: boolean }[];
}

/** A food of the library whose values were reported as doubtful. */
export interface FlaggedFood {
  id: string;
  name?: LocalizedText;
  category?: string | null;
  flagReason?: string | null;
  reviewStatus?: string | null;
  flaggedAt?: string | null;
}
