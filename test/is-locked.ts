import type { ReactTestInstance } from "react-test-renderer";

/** Whether a control takes no edits, by itself or because of a view around it. */
export const isLocked = (part: ReactTestInstance | null): boolean =>
  part !== null &&
  (part.props.editable === false || part.props.pointerEvents === "none" || isLocked(part.parent));
