import { Sheet } from "../sheet/Sheet";
import { StaffSheetFrame, type StaffSheetFrameProps } from "./StaffSheetFrame";

export interface AdminModalProps extends Omit<StaffSheetFrameProps, "bodyFill"> {
  open?: boolean;
}

/** A staff form or question in a sheet. */
export function AdminModal({ open = false, onClose, locked, ...frame }: AdminModalProps) {
  return (
    <Sheet open={open} onClose={onClose} locked={locked} tall scrollable={false}>
      <StaffSheetFrame onClose={onClose} locked={locked} {...frame} />
    </Sheet>
  );
}
