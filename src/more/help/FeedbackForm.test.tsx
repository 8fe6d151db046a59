import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { useState } from "react";
import { feedback } from "@/data/server/endpoints/feedback";
import * as picker from "@/platform/pictures/photo-picker";
import { rememberRoutePath } from "@/platform/route-memory";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { FeedbackSheet } from "./FeedbackSheet";

jest.mock("@/data/device/image-compression", () => ({
  compressImageToDataUrl: async ({ uri }: { uri: string }) => {
    if (uri === "broken") throw new Error("Failed to read image");
    return `data:image/jpeg;base64,${uri}`;
  },
}));

const success = jest.spyOn(toast, "success").mockReturnValue("");
const error = jest.spyOn(toast, "error").mockReturnValue("");
const submit = jest.spyOn(feedback, "submit");
const pick = jest.spyOn(picker, "pickImageFromLibrary");
const pickedImage = (uri: string) => ({ uri, width: 1, height: 1, fileName: "a.jpg", type: "image/jpeg" });

function Host() {
  const [open, setOpen] = useState(true);
  return (
    <>
      <FeedbackSheet open={open} onClose={() => setOpen(false)} title="Help" />
      <Reopen onPress={() => setOpen(true)} />
    </>
  );
}
let reopen: () => void;
function Reopen({ onPress }: { onPress: () => void }) {
  reopen = () => act(onPress);
  return null;
}

const { wrapper: Cache } = withCache();
const show = () =>
  render(
    <Cache>
      <InApp>
        <Host />
      </InApp>
    </Cache>,
  );
const attach = async (uri: string | null, label = "Attach an image") => {
  pick.mockResolvedValueOnce(uri === null ? null : pickedImage(uri));
  await act(async () => fireEvent.press(screen.getByText(label)));
};
const type = (text: string) =>
  fireEvent.changeText(screen.getByPlaceholderText(/^What did you expect/), text);
const send = () => fireEvent.press(screen.getByRole("button", { name: "Send report" }));

test("a failed report keeps kind, text and picture, even if the form was closed; empty fields aren't sent", async () => {
  rememberRoutePath("/day");
  show();
  expect(screen.queryByText(/attached automatically/)).toBeNull();
  type("   ");
  send();
  expect(submit).not.toHaveBeenCalled();

  fireEvent.press(screen.getByText("Idea"));
  type("  More soup  ");
  await attach("soup");
  await attach("broken", "Use a different image");
  expect(error).toHaveBeenLastCalledWith("Could not read that image.");

  let refuse = (_: Error) => {};
  submit.mockImplementationOnce(
    () =>
      new Promise((_, reject) => {
        refuse = reject;
      }),
  );
  send();
  await waitFor(() => screen.getByRole("button", { name: "Loading" }));
  // The form can be closed before the response. After a failure, the draft is there again at the next opening.
  fireEvent.press(screen.getByRole("button", { name: "Close" }));
  await waitFor(() => expect(screen.queryByText("Idea")).toBeNull());
  refuse(new Error("API POST /feedback failed (500)"));
  await waitFor(() => expect(error).toHaveBeenLastCalledWith("Could not send the report."));
  reopen();
  submit.mockResolvedValueOnce({});
  await waitFor(() => screen.getByRole("button", { name: "Send report" }));
  rememberRoutePath("/more");
  send();
  await waitFor(() => expect(success).toHaveBeenCalledWith("Thanks — report sent."));
  const [first, second] = submit.mock.calls.map(([report]) => JSON.parse(JSON.stringify(report)));
  expect(Object.keys(first)).toEqual([
    "message",
    "kind",
    "screenshotBase64",
    "route",
    "viewport",
    "appVersion",
  ]);
  expect(second).toMatchObject({
    message: "More soup",
    kind: "idea",
    screenshotBase64: "data:image/jpeg;base64,soup",
    route: "/more",
  });
  await waitFor(() => expect(screen.queryByText("Idea")).toBeNull());
  reopen();
  expect(screen.getByText("No screenshot attached.")).toBeTruthy();
});
