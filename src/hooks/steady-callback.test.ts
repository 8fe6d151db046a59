import { renderHook } from "@testing-library/react-native";
import { useLayoutEffect } from "react";
import { useSteadyCallback } from "./steady-callback";

test("a touch that waited for something to be drawn is for what shows then", () => {
  const heard: string[] = [];
  const show = (coach: string) => {
    const like = useSteadyCallback(() => heard.push(coach));
    useLayoutEffect(() => void like());
  };
  renderHook(show, { initialProps: "Ada" }).rerender("Ben");
  expect(heard).toEqual(["Ada", "Ben"]);
});
