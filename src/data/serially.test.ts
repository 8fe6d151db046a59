import { serially } from "./serially";

test("jobs with the same key run one after another, even after a failed one; other keys don't wait", async () => {
  const seen: string[] = [];
  let release = () => {};
  const slow = serially("a", () =>
    new Promise<void>((done) => (release = done)).then(() => void seen.push("slow")),
  );
  const broken = serially("a", () => {
    seen.push("broken");
    throw new Error("no");
  });
  const last = serially("a", () => seen.push("last"));
  await serially("b", () => seen.push("other"));
  release();
  await slow;
  await expect(broken).rejects.toThrow("no");
  await last;
  expect(seen).toEqual(["other", "slow", "broken", "last"]);
});
