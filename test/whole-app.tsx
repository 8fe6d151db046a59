import { act } from "@testing-library/react-native";
import { renderRouter } from "expo-router/testing-library";
import { createValueStore } from "@/platform/value-store";
import { RootLayout } from "@/shell/RootLayout";

// The router's test library stops the clock during its first render, but the platform needs a running one.
const isOpen = createValueStore(false);
const Layout = () => (isOpen.useValue() ? <RootLayout /> : null);

/** Starts the whole app at its entry. */
export function startApp() {
  isOpen.set(false);
  const app = renderRouter({
    appDir: "src/app",
    overrides: { _layout: Layout, "workbench/[component]": () => null },
  });
  jest.useRealTimers();
  act(() => isOpen.set(true));
  return app;
}
