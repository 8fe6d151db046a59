import { act, renderHook } from "@testing-library/react-native";
import { useAccountCheck } from "./use-account-check";

let answer: () => Promise<Response>;
const asked: string[] = [];
globalThis.fetch = (async (_address, init) => {
  asked.push(JSON.parse(String(init?.body)).identifier);
  return answer();
}) as typeof fetch;

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  asked.length = 0;
  answer = async () => Response.json({ exists: true });
});
afterEach(() => jest.useRealTimers());

const type = (first: string) =>
  renderHook((typed: string) => useAccountCheck(typed), { initialProps: first });

it("sends one debounced request, and ignores the response for an earlier name", async () => {
  const { result, rerender } = type("mi");
  await wait(700);
  expect([result.current, asked]).toEqual(["idle", []]);
  rerender("mia");
  await wait(500);
  let late = (_: Response) => {};
  answer = () => new Promise((done) => (late = done));
  rerender("miao");
  await wait(600);
  answer = async () => Response.json({ exists: false });
  rerender(" miaow ");
  await wait(600);
  expect([result.current, asked]).toEqual(["missing", ["miao", "miaow"]]);
  await act(async () => late(Response.json({ exists: true })));
  expect(result.current).toBe("missing");
});

it.each([
  ["found", async () => Response.json({ exists: true })],
  ["idle", async () => Response.json({ exists: "perhaps" })],
  ["idle", async () => new Response("down", { status: 500 })],
  ["idle", () => Promise.reject(new Error("Network request failed"))],
])("shows %s", async (finding, reply) => {
  answer = reply;
  const { result } = type("mia");
  expect(result.current).toBe("checking");
  await wait(600);
  expect(result.current).toBe(finding);
});
