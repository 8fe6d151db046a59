import type { ReactNode } from "react";
import { StaffSurface } from "../theme/StaffSurface";

export interface StaffSurfaceBoundaryProps {
  /** Whether the sheet was opened from the staff workspaces: its content is drawn outside of them. */
  isStaff: boolean;
  /** Whether the content takes all the height that there is. */
  fills: boolean;
  children: ReactNode;
}

/** Applies the staff theme inside a sheet. */
export function StaffSurfaceBoundary({ isStaff, fills, children }: StaffSurfaceBoundaryProps) {
  if (!isStaff) return children;
  return <StaffSurface className={fills ? undefined : "flex-initial"}>{children}</StaffSurface>;
}
