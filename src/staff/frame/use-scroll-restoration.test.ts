import { renderHook } from "@testing-library/react-native";
import type { ScrollViewProps } from "react-native";
import { useScrollRestoration } from "./use-scroll-restoration";

/** A fake page, which can't scroll beyond its content and reports each scroll. */
function open() {
  let props: ScrollViewProps = {};
  let [y, end] = [0, 5000];
  const moveTo = (wanted: number) => {
    y = Math.min(wanted, end);
    props.onScroll?.({ nativeEvent: { contentOffset: { x: 0, y } } } as never);
  };
  const page = renderHook(
    (opened: string) => {
      props = useScrollRestoration(moveTo, opened);
    },
    { initialProps: "" },
  );
  return {
    at: () => y,
    moveTo,
    touch: () => props.onTouchStart?.({} as never),
    show: (opened: string) => page.rerender(opened),
    /** The content's new height. */
    grow: (to: number) => {
      end = to;
      moveTo(y);
      props.onContentSizeChange?.(400, to);
    },
  };
}

test("a list stands again where it was left, as soon as it has been drawn that far", () => {
  const page = open();
  page.moveTo(3000);
  page.show("mia");
  expect(page.at()).toBe(0);
  page.grow(800);
  page.show("");
  page.grow(2000);
  expect(page.at()).toBe(2000);
  page.grow(4000);
  expect(page.at()).toBe(3000);
});

test("a list that is shorter now stands at its end, and moves no more once somebody has touched it", () => {
  const page = open();
  page.moveTo(5000);
  page.show("mia");
  page.grow(800);
  page.show("");
  page.grow(4900);
  expect(page.at()).toBe(4900);
  page.touch();
  page.moveTo(0);
  // Typing in the search changes the list's height.
  page.grow(1000);
  expect(page.at()).toBe(0);
});
