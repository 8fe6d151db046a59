import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import { act, fireEvent, waitFor } from "@testing-library/react-native";
import { Slot } from "expo-router";
import { renderRouter, screen } from "expo-router/testing-library";
import { Text } from "react-native";
import { getLocalDataOwner } from "@/data/device/data-owner";
import { clearOfflineSession, rememberOfflineSession } from "@/data/device/offline-session";
import { writeOnboardingDraft } from "@/data/device/onboarding-draft";
import { rememberPendingPrivacyAcceptance } from "@/data/device/privacy-acceptance";
import { isLocalStorageMode, rememberStorageMode } from "@/data/device/storage-mode";
import { authClient } from "@/data/server/auth-client";
import { endSession } from "@/hooks/session";
import { I18nProvider } from "@/i18n/provider";
import { createValueStore } from "@/platform/value-store";
import { ThemeProvider } from "@/ui/theme/ThemeProvider";
import { DEMO_PASSWORD as password } from "../../dev-platform/demo/accounts";
import { nextGoogleChoice } from "../../test/fake-google";
import { runningPlatform } from "../../test/running-platform";
import { AuthGateScreen } from "./AuthGateScreen";
import { TwoFactorScreen } from "./TwoFactorScreen";

const platform = runningPlatform();
let client: QueryClient;
beforeEach(async () => {
  await platform.control.reset();
  client = new QueryClient({ defaultOptions: { queries: { gcTime: Number.POSITIVE_INFINITY } } });
});
afterEach(async () => {
  await platform.control.clearFaults();
  await endSession(client);
  client.clear();
});

// The router's test library stops the clock during its first render, but the platform needs a running one.
const isOpen = createValueStore(false);
const Layout = () => (isOpen.useValue() ? <Providers /> : null);

const Providers = () => (
  <QueryClientProvider client={client}>
    <I18nProvider>
      <ThemeProvider>
        <Slot />
      </ThemeProvider>
    </I18nProvider>
  </QueryClientProvider>
);
const page = (name: string) => () => <Text>{name}</Text>;

const start = () => {
  isOpen.set(false);
  renderRouter({
    _layout: Layout,
    index: AuthGateScreen,
    "two-factor": TwoFactorScreen,
    day: page("a client's day"),
    "coach/[page]": page("a coach's desk"),
  });
  jest.useRealTimers();
  act(() => isOpen.set(true));
};
const press = async (label: string) => fireEvent.press(await screen.findByText(label));
const shows = (text: string | RegExp) => screen.findByText(text);

describe("without a network", () => {
  beforeEach(() => platform.control.fault({ path: "/*", drop: "request" }));
  const signInBeforehand = async () => {
    await platform.control.clearFaults();
    await authClient.signIn.username({ username: "mia", password });
    await platform.control.fault({ path: "/*", drop: "request" });
  };

  it("shows new users the first page", async () => {
    start();
    await shows("I have an account");
  });

  it("opens the day of a client whose data are on this device, though nothing is cached", async () => {
    await signInBeforehand();
    rememberOfflineSession({
      userId: "user-mia",
      role: "client",
      dataStorageMode: "local",
      onboardingCompleted: true,
    });
    start();
    await shows("a client's day");
    clearOfflineSession();
  });

  it("tells other users that they are offline, and continues after a retry", async () => {
    await signInBeforehand();
    start();
    await shows("You're offline");
    await platform.control.clearFaults();
    await press("Try again");
    await shows("a client's day");
  });
});

describe("with Google", () => {
  const consents = () => platform.control.requests({ path: "/users/me/privacy-policy" });
  beforeEach(async () => {
    const idToken = await platform.control.mintIdToken({ email: "nina@example.com", name: "Nina" });
    nextGoogleChoice({ type: "success", data: { idToken } });
  });

  it("shows no error after cancelling, and drops a consent that somebody else has left", async () => {
    rememberPendingPrivacyAcceptance();
    start();
    await press("I have an account");
    nextGoogleChoice({ type: "cancelled" });
    await press("Continue with Google");
    await waitFor(() => expect(screen.getByText("Continue with Email")).toBeEnabled());
    expect(screen.queryByText(/could not/)).toBeNull();

    const idToken = await platform.control.mintIdToken({ email: "mia@example.com" });
    nextGoogleChoice({ type: "success", data: { idToken } });
    await press("Continue with Google");
    await shows("a client's day");
    expect(await consents()).toEqual([]);
  });

  it("creates an account only after the policy was accepted, and sends the consent", async () => {
    writeOnboardingDraft({ answers: {}, pageIndex: 0 });
    start();
    await press("I have an account");
    await press("Register");
    await press("Google");
    await shows(/^Please accept the privacy policy/);
    fireEvent.press(screen.getByTestId("accept-privacy"));
    await press("Google");
    await shows("a client's day");
    await waitFor(async () => expect(await consents()).toHaveLength(1));
  });
});

it("makes a coach who signs in with a second factor the owner of a former client's device", async () => {
  await platform.control.addUser({
    name: "Tilda",
    email: "tilda@example.com",
    username: "tilda",
    password,
    twoFactor: true,
    person: { role: "coach", onboardingCompleted: true },
  });
  rememberStorageMode("local");
  start();
  await press("I have an account");
  await press("Continue with Email");
  fireEvent.changeText(screen.getByTestId("sign-in-name"), "Tilda");
  fireEvent.changeText(screen.getByTestId("sign-in-password"), password);
  await press("Sign in");
  await screen.findByTestId("two-factor-code");
  fireEvent.changeText(screen.getByTestId("two-factor-code"), await platform.control.twoFactorCode("tilda"));
  await press("Verify");
  await shows("a coach's desk");
  expect([isLocalStorageMode(), getLocalDataOwner()]).toEqual([false, expect.any(String)]);
});

const register = async () => {
  await press("I have an account");
  writeOnboardingDraft({ answers: {}, pageIndex: 0 });
  await press("Register");
  fireEvent.changeText(await screen.findByLabelText("Full name"), "Kim");
  fireEvent.changeText(screen.getByLabelText("Email"), "kim@example.com");
  fireEvent.changeText(screen.getByLabelText("Password"), password);
  fireEvent.press(screen.getByTestId("accept-privacy"));
  await press("Create account");
};

it("takes no changes while an account is being created", async () => {
  const email = () => screen.getByLabelText("Email");
  start();
  await platform.control.fault({ path: "/auth/sign-up/email", drop: "request" });
  await register();
  fireEvent.changeText(email(), "kim@example.org");
  expect(email().props.value).toBe("kim@example.com");
  await shows(/^Could not reach the server/);
  fireEvent.changeText(email(), "kim@example.org");
  expect(email().props.value).toBe("kim@example.org");
});

it("keeps a password that is corrected while a sign-in fails", async () => {
  const typed = () => screen.getByTestId("sign-in-password");
  start();
  await platform.control.fault({ path: "/auth/sign-in/*", drop: "request" });
  await press("I have an account");
  await press("Continue with Email");
  fireEvent.changeText(screen.getByTestId("sign-in-name"), "mia");
  fireEvent.changeText(typed(), "korvane-dmo");
  await press("Sign in");
  await shows("Signing in…");
  fireEvent.changeText(typed(), password);
  await shows(/^Could not reach the server/);
  expect(typed().props.value).toBe(password);
});

it("takes an address for a new password while a sign-in hangs", async () => {
  start();
  await platform.control.fault({ path: "/auth/sign-in/*", delay: 3000 });
  await press("I have an account");
  await press("Continue with Email");
  fireEvent.changeText(screen.getByTestId("sign-in-name"), "mia");
  fireEvent.changeText(screen.getByTestId("sign-in-password"), "korvane-dmo");
  await press("Sign in");
  await shows("Signing in…");
  await press("Forgot password?");
  const email = () => screen.getByLabelText("Email");
  fireEvent.changeText(email(), "mia@example.com");
  expect(email().props.value).toBe("mia@example.com");
});

it("names the address that a reset link went to, even if another was typed since", async () => {
  start();
  const held = await platform.control.fault({ path: "/auth/request-password-reset", hold: true });
  await press("I have an account");
  await press("Continue with Email");
  await press("Forgot password?");
  fireEvent.changeText(screen.getByLabelText("Email"), "mia@example.com");
  await press("Send reset link");
  fireEvent.changeText(screen.getByLabelText("Email"), "mia@example.org");
  await platform.control.clearFaults(held);
  await shows(/^If an account exists for mia@example.com,/);
});

it("doesn't continue an earlier registration after a sign-out", async () => {
  start();
  await platform.control.fault({ path: "/auth/sign-up/email", drop: "response" });
  await register();
  await shows(/^Could not reach the server/);
  await platform.control.clearFaults();
  await press("Create account");
  await press("Sign in with a different account");

  await register();
  await shows("Email is already in use.");
});
