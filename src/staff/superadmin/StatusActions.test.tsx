import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { I18nProvider } from "@/i18n/provider";
import { StatusActions } from "./StatusActions";

jest.unmock("@/ui/use-tap-guard");
jest.useFakeTimers();

const ANSWERS_AFTER = 500;

const decided: string[] = [];
function Queue() {
  const [waiting, setWaiting] = useState(["soup", "porridge", "stew"]);
  const decide = (id: string) => () => {
    decided.push(id);
    setTimeout(() => setWaiting((rows) => rows.filter((row) => row !== id)), ANSWERS_AFTER);
  };
  return waiting.map((id) => (
    <StatusActions
      key={id}
      status="pending"
      isBusy={decided.includes(id)}
      onApprove={decide(id)}
      onReject={decide(id)}
      t={(text) => text}
    />
  ));
}

test("a second tap doesn't decide on the row that has come up, and a later one does", async () => {
  render(<Queue />, { wrapper: I18nProvider });
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  const tapFirst = (name: string) => {
    const nativeEvent = { timestamp: performance.now(), pageX: 300, pageY: 400 };
    fireEvent.press(screen.getAllByLabelText(name)[0] as never, { nativeEvent });
  };
  await wait(2000);
  tapFirst("adminx.approve");
  for (const name of ["adminx.approve", "adminx.reject"]) {
    await wait(ANSWERS_AFTER + 50);
    tapFirst(name);
  }
  expect(decided).toEqual(["soup"]);
  await wait(1200);
  tapFirst("adminx.reject");
  expect(decided).toEqual(["soup", "porridge"]);
});
