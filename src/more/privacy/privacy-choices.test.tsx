import { QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react-native";
import { type ReactElement, useState } from "react";
import { consent, holdConsent } from "@/data/device/consent";
import { users } from "@/data/server/endpoints/users";
import { ACCEPT_ALL_CONSENT, DEFAULT_CONSENT } from "@/domain/consent";
import { mutateWithOutbox } from "@/sync/mutate-with-outbox";
import { toast } from "@/ui/notices/toast";
import { InApp } from "../../../test/InApp";
import { withCache } from "../../../test/with-cache";
import { CompanyOffersToggleRow } from "./CompanyOffersToggleRow";
import { CookiePreferencesSheet } from "./CookiePreferencesSheet";

jest.mock("@/sync/mutate-with-outbox", () => ({ mutateWithOutbox: jest.fn(async () => null) }));

const { client } = withCache();
const show = (element: ReactElement) =>
  render(
    <QueryClientProvider client={client}>
      <InApp>{element}</InApp>
    </QueryClientProvider>,
  );
const isOn = (name: string | RegExp) => screen.getByLabelText(name).props.on;
const toggle = (name: string | RegExp) => fireEvent(screen.getByLabelText(name), "valueChange", !isOn(name));

test("a changed switch stays when the server's record arrives; the others follow the record", () => {
  holdConsent(DEFAULT_CONSENT, 1);
  const calls: unknown[] = [];
  show(
    <CookiePreferencesSheet
      open
      onSaved={(choices) => calls.push(choices)}
      onClose={() => calls.push("closed")}
    />,
  );
  expect(screen.getByLabelText("Strictly necessary").props).toMatchObject({ on: true, enabled: false });
  toggle("Marketing");
  act(() => void holdConsent({ ...DEFAULT_CONSENT, analytics: true }, 2));
  expect([isOn("Marketing"), isOn("Usage analytics"), isOn("Preferences")]).toEqual([true, true, false]);

  fireEvent.press(screen.getByText("Save my choice"));
  const saved = { ...ACCEPT_ALL_CONSENT, functional: false };
  expect(calls).toEqual([saved, "closed"]);
  expect(consent.get().choices).toEqual(saved);
  expect(mutateWithOutbox).toHaveBeenLastCalledWith(
    "consent.save",
    expect.objectContaining({ choices: saved, source: "settings" }),
  );
});

let setOpen: (open: boolean) => void;
function Host() {
  const [open, set] = useState(true);
  setOpen = (next) => act(() => set(next));
  return <CookiePreferencesSheet open={open} />;
}

test("unsaved choices are gone at the next opening, and “Reject all” ignores them", () => {
  holdConsent(DEFAULT_CONSENT, 1);
  show(<Host />);
  toggle("Marketing");
  setOpen(false);
  setOpen(true);
  expect(isOn("Marketing")).toBe(false);
  toggle("Marketing");
  fireEvent.press(screen.getByText("Reject all"));
  expect(consent.get().choices).toEqual(DEFAULT_CONSENT);
});

test("the switch for a company's offers follows the server, even after a lost response, and stays after a refusal", async () => {
  const read = jest.spyOn(users, "companyOffersConsent");
  read.mockResolvedValue({ data: { company: { name: "Northlight" } } });
  const error = jest.spyOn(toast, "error").mockReturnValue("");
  show(<CompanyOffersToggleRow />);
  await screen.findByText("Offers from Northlight");

  const save = jest.spyOn(users, "setCompanyOffersConsent").mockRejectedValueOnce(new Error("Not now"));
  toggle("Offers from Northlight");
  await waitFor(() => expect(error).toHaveBeenCalledWith("Not now"));
  expect(isOn("Offers from Northlight")).toBe(false);

  const agreed = { data: { company: { name: "Northlight" }, accepted: true } };
  read.mockResolvedValue(agreed);
  save.mockResolvedValueOnce(agreed);
  toggle("Offers from Northlight");
  expect(isOn("Offers from Northlight")).toBe(false);
  await waitFor(() => expect(isOn("Offers from Northlight")).toBe(true));

  // The server stops the offers, but its response gets lost.
  read.mockResolvedValue({ data: { company: { name: "Northlight" }, accepted: false } });
  save.mockRejectedValueOnce(new TypeError("Network request failed"));
  toggle("Offers from Northlight");
  await waitFor(() => expect(isOn("Offers from Northlight")).toBe(false));
});
