import { draftFromConfig, mergedSettings, settingsFrom, unreadableSettings } from "./ai-context";

const STORED = { activeModel: "m1", lowUsageFlagBatchSize: 25, monthlySpendCapUsd: "50.125" };

test("a change is sent with all stored settings, including those that no field shows", () => {
  const changes = settingsFrom({ monthlySpendCapUsd: "", matchConfidenceThreshold: "0.825" });
  const whole = mergedSettings(STORED, changes);
  expect(whole).toMatchObject({
    activeModel: "m1",
    lowUsageFlagBatchSize: 25,
    monthlySpendCapUsd: 0,
    matchConfidenceThreshold: 0.825,
    identifyPromptTemplate: "",
  });
  expect(Object.keys(whole)).toHaveLength(16);
  expect(draftFromConfig(STORED)).toMatchObject({ monthlySpendCapUsd: "50.125", activeProvider: "" });
});

test("invalid numbers are marked, for example a wrong separator or sign", () => {
  const typed = {
    monthlySpendCapUsd: "1.500",
    inputTokenPricePerMillion: "0.0375",
    lowUsageWindowDays: "2.5",
    rateLimitMaxRequests: "-1",
    imageScanDailyLimit: "x",
    activeModel: "x",
  };
  expect([...unreadableSettings(typed)]).toEqual([
    "monthlySpendCapUsd",
    "lowUsageWindowDays",
    "rateLimitMaxRequests",
    "imageScanDailyLimit",
  ]);
});
