import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { library } from "@/data/server/endpoints/library";
import { plans } from "@/data/server/endpoints/plans";
import { queryKeys } from "@/data/server/query-keys";
import { InApp } from "../../../../test/InApp";
import { withCache } from "../../../../test/with-cache";
import { CoachClientPlanSupplements } from "./CoachClientPlanSupplements";

jest.unmock("@/ui/use-tap-guard");
jest.useFakeTimers();

const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
function showPlan() {
  const { client, wrapper: Cache } = withCache();
  client.setQueryData(queryKeys.me, { id: "sara" });
  render(
    <Cache>
      <InApp>
        <CoachClientPlanSupplements clientId="jonas" />
      </InApp>
    </Cache>,
  );
}

test.each([450, 600, 1100])(
  "a second tap on the delete button after %i ms doesn't delete the next supplement",
  async (gap) => {
    let entries = ["zinc", "iron", "omega"].map((id) => ({
      id,
      supplementId: id,
      supplement: { id, name: id },
    }));
    jest.spyOn(plans, "supplementTemplates").mockResolvedValue([]);
    jest.spyOn(plans, "supplements").mockImplementation(async () => ({ supplements: entries }) as never);
    const remove = jest.spyOn(plans, "removeSupplement").mockImplementation(async (removed) => {
      entries = entries.filter(({ id }) => id !== (removed as { id: string }).id);
      return null;
    });
    remove.mockClear();
    showPlan();
    const tapFirstBin = () => {
      const nativeEvent = { timestamp: performance.now(), pageX: 380, pageY: 300 };
      fireEvent.press(screen.getAllByRole("button", { name: "Delete" })[0] as never, { nativeEvent });
    };
    await wait(2000);
    tapFirstBin();
    await wait(gap);
    expect(screen.queryByText("zinc")).toBeNull();
    tapFirstBin();
    await wait(2000);
    expect(remove).toHaveBeenCalledTimes(1);
    tapFirstBin();
    await wait(100);
    expect(remove).toHaveBeenCalledTimes(2);
  },
);

test("a supplement that is being added can't be added again, also after the next one has been tapped", async () => {
  const supplements = ["zinc", "iron"].map((id) => ({ id, name: id }));
  jest.spyOn(library, "supplements").mockResolvedValue({ data: { supplements } } as never);
  jest.spyOn(plans, "supplementTemplates").mockResolvedValue([]);
  jest.spyOn(plans, "supplements").mockResolvedValue({ supplements: [] } as never);
  jest.spyOn(plans, "addSupplement").mockReturnValue(new Promise(() => undefined));
  showPlan();
  await wait(2000);
  const tap = async (name: string, pageY: number) => {
    const nativeEvent = { timestamp: performance.now(), pageX: 200, pageY };
    fireEvent.press(screen.getAllByRole("button", { name })[0] as never, { nativeEvent });
    await wait(1000);
  };
  await tap("Add from library", 700);
  await tap("Add", 300);
  await tap("Add", 400);
  expect(screen.queryByRole("button", { name: "Add" })).toBeNull();
  expect(screen.getAllByRole("button", { name: "Loading" })).toHaveLength(2);
});
