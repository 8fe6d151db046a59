import type { LocalizedText } from "@/i18n/translate";
import { typedOrZero } from "../numbers";
import type { Numeric } from "../records";

// How the platform recognises foods: what the superadmin sets, what it costs, and what it has doubts about.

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

/** A number, where nothing counts as 0; null for what has to be marked. */
const typedSetting = (name: NumberSetting, text: string) => typedOrZero(text, DECIMALS[name]);

/** The changed numbers that can't be read, or lie below zero. What is stored counts as it is. */
export const unreadableSettings = (changes: Partial<AiContextDraft>): ReadonlySet<string> =>
  new Set(
    Object.entries(changes).flatMap(([name, text]) =>
      isNumberSetting(name) && typedSetting(name, text) === null ? [name] : [],
    ),
  );

/** What was changed, as the server keeps it. */
export const settingsFrom = (changes: Partial<AiContextDraft>): AiContextConfig =>
  Object.fromEntries(
    Object.entries(changes).map(([name, text]) => [
      name,
      isNumberSetting(name) ? typedSetting(name, text) : text,
    ]),
  );

/** The settings go only as a whole: those that the server has, with what was changed. */
export const wholeConfig = (stored: AiContextConfig, changes: AiContextConfig): AiContextConfig =>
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

/** A food of the library that somebody has doubts about. */
export interface FlaggedFood {
  id: string;
  name?: LocalizedText;
  category?: string | null;
  flagReason?: string | null;
  reviewStatus?: string | null;
  flaggedAt?: string | null;
}
