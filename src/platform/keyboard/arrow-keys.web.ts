import type { ViewProps } from "react-native";

const DIRECTIONS: Readonly<Record<string, 1 | -1>> = {
  ArrowUp: 1,
  ArrowRight: 1,
  ArrowDown: -1,
  ArrowLeft: -1,
};

interface KeyPress {
  key: string;
  preventDefault: () => void;
}

/** Lets a control take the focus and step up and down with the arrow keys. */
export const steppedByArrowKeys = (step: (direction: 1 | -1) => void): ViewProps => ({
  tabIndex: 0,
  ...{
    onKeyDown: (press: KeyPress) => {
      const direction = DIRECTIONS[press.key];
      if (!direction) return;
      // The page would scroll.
      press.preventDefault();
      step(direction);
    },
  },
});
