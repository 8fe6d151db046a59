import { draftFromConfig, settingsFrom, unreadableSettings, wholeConfig } from "./ai-context";

const STORED = { activeModel: "m1", lowUsageFlagBatchSize: 25, monthlySpendCapUsd: "50.125" };

test("a change goes into the whole of what is stored, with what no field shows", () => {
  const changes = settingsFrom({ monthlySpendCapUsd: "", matchConfidenceThreshold: "0.825" });
  const whole = wholeConfig(STORED, changes);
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

test("a slip is marked, be it a separator, a sign or half a day", () => {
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
