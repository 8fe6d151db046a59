import { Sheet } from "../sheet/Sheet";
import { StaffSheetFrame, type StaffSheetFrameProps } from "./StaffSheetFrame";

export interface AdminDrawerProps extends StaffSheetFrameProps {
  open?: boolean;
  size?: "sm" | "md" | "lg" | "xl";
}

/** A long staff form in a sheet that takes the screen's height, or most of it. */
export function AdminDrawer({ open = false, onClose, locked, size = "lg", ...frame }: AdminDrawerProps) {
  const tall = size === "sm" || size === "md";
  return (
    <Sheet open={open} onClose={onClose} locked={locked} full={!tall} tall={tall} scrollable={false}>
      <StaffSheetFrame onClose={onClose} locked={locked} {...frame} />
    </Sheet>
  );
}
