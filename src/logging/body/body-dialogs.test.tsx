import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import type { ReactElement } from "react";
import {
  forgetTakenPictures,
  interruptedPhotoOf,
  keepInterruptedPhoto,
  takePhotoFor,
} from "@/data/device/interrupted-photo";
import { clients } from "@/data/server/endpoints/clients";
import { queryKeys } from "@/data/server/query-keys";
import type { DailyLogNotes, Measurement } from "@/domain/day/records";
import { dailyLogRepository } from "@/hooks/day/daily-logs";
import { photoRepository } from "@/hooks/day/photos";
import { I18nProvider } from "@/i18n/provider";
import { listFiles } from "@/platform/files/file-cache";
import * as picker from "@/platform/pictures/photo-picker";
import { OtherTabError } from "@/platform/storage/other-tab-error";
import { today } from "@/platform/today";
import { createAppQueryClient } from "@/shell/AppQueryProvider";
import * as sending from "@/sync/mutate-with-outbox";
import { toast } from "@/ui/notices/toast";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { camera } from "../../../test/fake-image-picker";
import { isLocked } from "../../../test/is-locked";
import { LogBodyFatDialog } from "./LogBodyFatDialog";
import { LogCycleDialog } from "./LogCycleDialog";
import { LogMindfulDialog } from "./LogMindfulDialog";
import { LogSleepDialog } from "./LogSleepDialog";
import { LogWeightDialog } from "./LogWeightDialog";
import { ProgressPhotoDialog } from "./ProgressPhotoDialog";

jest.mock("@/sync/mutate-with-outbox", () => ({ mutateWithOutbox: jest.fn() }));
jest.mock("@/data/device/image-compression", () => ({
  compressImageToDataUrl: async ({ uri }: { uri: string }) => `data:image/jpeg;base64,${uri}`,
}));

const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const send = jest.mocked(sending.mutateWithOutbox);
const upsertDay = jest.spyOn(dailyLogRepository, "upsertDailyLog");
const readProgress = jest.spyOn(clients, "progress");
const upload = jest.spyOn(photoRepository, "uploadPhoto");
const pick = jest.spyOn(picker, "pickImageFromLibrary");
const onClose = jest.fn();

interface Known {
  weight?: unknown;
  bodyFat?: unknown;
  profile?: object;
  /** Null where no check-in was ever read. */
  checkIns?: Measurement[] | null;
}

function show(dialog: ReactElement, known: Known = {}) {
  const client = createAppQueryClient();
  client.setDefaultOptions({ queries: { retry: false, staleTime: Number.POSITIVE_INFINITY } });
  client.setQueryData(queryKeys.me, { data: { id: "mia" } });
  client.setQueryData([...queryKeys.nutritionProfile, "mia"], { data: known.profile ?? {} });
  const progressOf = (weight: unknown, bodyFat?: unknown) =>
    client.setQueryData(queryKeys.clientProgress("mia"), {
      data: { summary: { latestWeight: weight }, measurements: [{ date: "2026-01-02", bodyFat }] },
    });
  progressOf(known.weight, known.bodyFat);
  if (known.checkIns !== undefined) client.removeQueries({ queryKey: queryKeys.clientProgress("mia") });
  if (known.checkIns)
    client.setQueryData(queryKeys.clientProgress("mia"), { data: { measurements: known.checkIns } });
  render(
    <QueryClientProvider client={client}>
      <I18nProvider>
        <ThemeProvider>{dialog}</ThemeProvider>
      </I18nProvider>
    </QueryClientProvider>,
  );
  return { client, progressOf };
}

/** Data reach the screen a moment after they have come into the cache. */
const arrive = (put: () => unknown) =>
  act(async () => {
    put();
    await new Promise((done) => setTimeout(done));
  });
const press = (name: string) => fireEvent.press(screen.getByText(name));
const ruler = () => screen.getByRole("adjustable");
const spoken = () => ruler().props["aria-valuetext"] ?? ruler().props.accessibilityValue?.text;
const step = (actionName: "increment" | "decrement") =>
  fireEvent(ruler(), "accessibilityAction", { nativeEvent: { actionName } });

beforeEach(() => {
  jest.clearAllMocks();
  send.mockResolvedValue({ data: { id: "new" } });
  upsertDay.mockResolvedValue({ data: {} });
});

describe("weight", () => {
  test.each([
    [{}, "70.0 kg"],
    [{ weight: 81.46, profile: { weightKg: 90 } }, "81.5 kg"],
    [{ weight: 0, profile: { weightKg: "90" } }, "90.0 kg"],
    [{ weight: 20 }, "30.0 kg"],
    [{ weight: 300 }, "250.0 kg"],
    [{ weight: 500, profile: { weightKg: 90 } }, "70.0 kg"],
  ])("with %j known it opens at %s", (known, expected) => {
    show(<LogWeightDialog onClose={onClose} />, known);
    expect(spoken()).toBe(expected);
  });

  test("follows a weight that is loaded later until the ruler is moved", async () => {
    const { progressOf } = show(<LogWeightDialog onClose={onClose} />, { profile: { heightCm: 180 } });
    await arrive(() => progressOf(81));
    expect(spoken()).toBe("81.0 kg");
    screen.getByText("New BMI: 25");
    // Otherwise phones don't announce the new value, because it has a text.
    expect(ruler().props["aria-live"]).toBe("polite");
    step("increment");
    step("increment");
    await arrive(() => progressOf(85));
    expect(spoken()).toBe("81.2 kg");
  });

  test("shows each tenth while the ruler is dragged, up to the last tick", async () => {
    show(<LogWeightDialog onClose={onClose} />);
    fireEvent(ruler(), "layout", { nativeEvent: { layout: { width: 380 } } });
    const list = await screen.findByTestId("ruler");
    const scrollTo = (x: number) => ({ nativeEvent: { contentOffset: { x, y: 0 } } });
    // The app's own scroll to the start value isn't a choice.
    fireEvent(list, "scroll", scrollTo(0));
    expect(spoken()).toBe("70.0 kg");
    fireEvent(list, "scrollBeginDrag", scrollTo(3600));
    fireEvent(list, "scroll", scrollTo(3612));
    expect(spoken()).toBe("70.1 kg");
    fireEvent(list, "scroll", scrollTo(99_999));
    expect(spoken()).toBe("250.0 kg");
  });
});

test("body fat opens with the last value, rounded, and is saved without a weight", async () => {
  show(<LogBodyFatDialog onClose={onClose} />, { bodyFat: 18.46 });
  expect(spoken()).toBe("18.5 %");
  press("Save");
  await waitFor(() => expect(success).toHaveBeenCalledWith("Body fat saved"));
  expect(send.mock.calls.map(([, body]) => body)).toEqual([{ date: today(), bodyFat: 18.5 }]);
});

test("the ruler is locked while its value is being saved, and free again after a failure", async () => {
  let refuse = () => {};
  send.mockReturnValueOnce(new Promise((_, reject) => (refuse = () => reject(new Error("down")))));
  show(<LogBodyFatDialog onClose={onClose} />, { bodyFat: 18.5 });
  press("Save");
  await waitFor(() => expect(isLocked(ruler())).toBe(true));
  await act(async () => refuse());
  await waitFor(() => expect(isLocked(ruler())).toBe(false));
  expect(onClose).not.toHaveBeenCalled();
});

test("in a second browser tab, a failed save says which tab to close", async () => {
  send.mockRejectedValueOnce(new OtherTabError());
  show(<LogBodyFatDialog onClose={onClose} />, { bodyFat: 18.5 });
  press("Save");
  await waitFor(() => expect(error).toHaveBeenCalledWith(expect.stringContaining("another browser tab")));
});

test("mindful minutes are rounded, and refused outside their range", async () => {
  show(<LogMindfulDialog onClose={onClose} />);
  for (const wrong of ["", "241", "-5", "1..5"]) {
    fireEvent.changeText(screen.getByLabelText("Minutes"), wrong);
    press("Save");
  }
  expect(upsertDay).not.toHaveBeenCalled();
  fireEvent.changeText(screen.getByLabelText("Minutes"), "١٢٫٦");
  press("Save");
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(upsertDay.mock.calls).toEqual([[{ date: today(), mindfulMinutes: 13 }]]);
});

test("a night that another app has logged is corrected by quarters of an hour", async () => {
  const { client } = show(<LogSleepDialog onClose={onClose} />);
  const night = (sleepHours: number) => () =>
    client.setQueryData(queryKeys.dailyLog({ date: today(), userId: "mia" }), {
      data: { lifestyleMetrics: { sleepHours } },
    });
  await arrive(night(22 / 3));
  expect(spoken()).toBe("7h 20m");
  await arrive(night(8.2));
  step("decrement");
  expect(spoken()).toBe("7h 57m");
  press("Save");
  await waitFor(() => expect(upsertDay).toHaveBeenCalledWith({ date: today(), sleepHours: 7.95 }));
});

describe("cycle", () => {
  const key = queryKeys.dailyLog({ date: today(), userId: "mia" });
  const dayWith = (cycle: DailyLogNotes["cycle"]) => ({
    data: { lifestyleMetrics: { notes: JSON.stringify({ cycle }) } },
  });
  const read = jest.spyOn(dailyLogRepository, "getDailyLog");

  test("a day that is loaded later only fills untouched fields, and without a period no flow is saved", async () => {
    read.mockResolvedValueOnce(dayWith({ period: true, flow: "heavy" }));
    const { client } = show(<LogCycleDialog onClose={onClose} />);
    await screen.findByText("Heavy flow");
    press("Light flow");
    await arrive(() => client.setQueryData(key, dayWith({ period: true, flow: "medium" })));
    press("Save");
    await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1));
    fireEvent(screen.getByLabelText("Period today"), "valueChange", false);
    press("Save");
    await waitFor(() => expect(onClose).toHaveBeenCalledTimes(2));
    expect(upsertDay.mock.calls.map(([change]) => change.cycle)).toEqual([
      { period: true, flow: "light" },
      { period: false },
    ]);
  });

  test("if the day couldn't be loaded, only a choice made here can be saved", async () => {
    read.mockRejectedValue(new Error("down"));
    show(<LogCycleDialog onClose={onClose} />);
    await screen.findByText("Couldn't load what you logged today.");
    press("Save");
    expect(upsertDay).not.toHaveBeenCalled();
    fireEvent(screen.getByLabelText("Period today"), "valueChange", true);
    press("Save");
    await waitFor(() => expect(onClose).toHaveBeenCalled());
    expect(upsertDay.mock.calls[0]?.[0].cycle).toEqual({ period: true, flow: "medium" });
  });
});

describe("photo", () => {
  const measurements: Measurement[] = [
    { id: "of the same morning", date: "2026-05-02", createdAt: "2026-05-02T06:00:00Z" },
    { id: "new", date: "2026-05-02", createdAt: "2026-05-02T18:00:00Z", photos: [{ angle: "front" }] },
    { id: "old", date: "2026-04-02", photos: [{ angle: "front", url: "https://x/front.jpg" }] },
  ];
  const image = { uri: "abc", width: 3, height: 4, fileName: "a.jpg", type: "image/jpeg" };

  test("a failed list of measurements isn't shown as empty, and an empty one offers to log the first", async () => {
    readProgress
      .mockRejectedValueOnce(new Error("down"))
      .mockResolvedValueOnce({ data: { measurements: [] } } as never);
    const onLogMeasurement = jest.fn();
    show(<ProgressPhotoDialog onClose={onClose} onLogMeasurement={onLogMeasurement} />, { checkIns: null });
    await screen.findByText("Couldn't load your measurements.");
    press("Try again");
    fireEvent.press(await screen.findByText("Log measurement"));
    expect(onLogMeasurement).toHaveBeenCalled();
  });

  describe("when Android ends the app behind the camera", () => {
    let time = Date.now();
    /** Each picture some seconds after the last. */
    const take = (picture: string, endsApp = false) => {
      time += 5000;
      Object.assign(camera, { picture, endsApp });
      return picker.takePhotoWithCamera();
    };
    const takeAndEnd = async (picture: string) => {
      void takePhotoFor("mia", () => take(picture, true));
      await new Promise(process.nextTick);
    };
    beforeEach(() => void jest.spyOn(Date, "now").mockImplementation(() => time));
    afterEach(() => void jest.mocked(Date.now).mockRestore());

    test("the photo is restored once, and only for the account that took it", async () => {
      await take("an avatar");
      await takeAndEnd("front view");
      // A session that ends behind the camera mustn't take the photo with it.
      forgetTakenPictures();
      await keepInterruptedPhoto();
      forgetTakenPictures();
      expect(listFiles("ImagePicker")).toHaveLength(1);
      expect(await interruptedPhotoOf("sara")).toBeNull();
      show(<ProgressPhotoDialog onClose={onClose} />, { checkIns: measurements });
      await screen.findByText("New photo");
      expect(await interruptedPhotoOf("mia")).toBeNull();
    });

    test("without a photo taken, the next avatar isn't restored in its place", async () => {
      await takeAndEnd("");
      await keepInterruptedPhoto();
      await take("an avatar");
      expect(await interruptedPhotoOf("mia")).toBeNull();
    });
  });

  test("the new photo is shown beside the last one, and stays after a failed picker or upload", async () => {
    // Without a connection only those are there that the phone has read before.
    readProgress.mockRejectedValue(new TypeError("Network request failed"));
    show(<ProgressPhotoDialog onClose={onClose} />, { checkIns: measurements });
    await screen.findByText("Previous photo");
    press("Save");
    pick.mockResolvedValueOnce(image);
    press("Upload");
    await screen.findByText("New photo");
    pick.mockRejectedValueOnce(new Error("no gallery"));
    press("Upload");
    await waitFor(() => expect(error).toHaveBeenCalledWith("Couldn't upload the photo. Try again."));
    upload.mockRejectedValueOnce(new Error("Photos are full"));
    press("Save");
    await waitFor(() => expect(error).toHaveBeenCalledWith("Photos are full"));
    expect(onClose).not.toHaveBeenCalled();
    upload.mockResolvedValueOnce({ offline: true, queued: false, localOnly: true, pendingPhotoId: "p" });
    press("Save");
    await waitFor(() => expect(onClose).toHaveBeenCalled());
    expect(success.mock.calls).toEqual([["Photo saved on this device"]]);
    const photo = { measurementId: "new", day: "2026-05-02", angle: "front", clientId: "mia" };
    expect(upload.mock.calls.map(([sent]) => sent)).toEqual(
      Array(2).fill({ ...photo, imageBase64: "data:image/jpeg;base64,abc" }),
    );
  });

  test("a photo that stays on the device keeps its own day, not that of the last check-in", async () => {
    process.env.EXPO_PUBLIC_PROGRESS_PHOTOS_LOCAL_ONLY = "1";
    try {
      show(<ProgressPhotoDialog onClose={onClose} />, { checkIns: measurements });
      pick.mockResolvedValueOnce(image);
      press("Upload");
      await screen.findByText("New photo");
      upload.mockResolvedValueOnce(null);
      press("Save");
      await waitFor(() => expect(onClose).toHaveBeenCalled());
      expect(upload.mock.lastCall?.[0]).toMatchObject({ measurementId: "new", day: undefined });
    } finally {
      delete process.env.EXPO_PUBLIC_PROGRESS_PHOTOS_LOCAL_ONLY;
    }
  });
});
