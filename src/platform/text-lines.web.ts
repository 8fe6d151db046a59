import type { LayoutChangeEvent, TextProps } from "react-native";

/** A browser reports no lines: they are read from where each letter stands. */
function linesOf(element: Element): string[] {
  const lines: string[] = [];
  const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const range = document.createRange();
  let height: number | undefined;
  for (let node = texts.nextNode(); node; node = texts.nextNode()) {
    const text = node.textContent ?? "";
    for (let at = 0; at < text.length; at++) {
      range.setStart(node, at);
      range.setEnd(node, at + 1);
      const top = range.getClientRects()[0]?.top;
      if (height === undefined || (top !== undefined && Math.abs(top - height) > 1)) lines.push("");
      height = top ?? height;
      lines[lines.length - 1] += text.charAt(at);
    }
  }
  return lines;
}

export const reportingLines = (
  onLines: (lines: string[]) => void,
): Pick<TextProps, "onTextLayout" | "onLayout"> => ({
  onLayout: ({ nativeEvent }: LayoutChangeEvent) => {
    const { target } = nativeEvent as unknown as { target?: Element };
    if (target) onLines(linesOf(target));
  },
});
