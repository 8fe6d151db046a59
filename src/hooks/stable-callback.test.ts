import { renderHook } from "@testing-library/react-native";
import { useLayoutEffect } from "react";
import { useStableCallback } from "./stable-callback";

test("a touch that waited for something to be drawn is for what shows then", () => {
  const heard: string[] = [];
  const show = (coach: string) => {
    const like = useStableCallback(() => heard.push(coach));
    useLayoutEffect(() => void like());
  };
  renderHook(show, { initialProps: "Ada" }).rerender("Ben");
  expect(heard).toEqual(["Ada", "Ben"]);
});
