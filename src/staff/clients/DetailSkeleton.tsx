import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";

/** Placeholder for a client's page during its first fetch. */
export const DetailSkeleton = () => (
  <>
    <AdminSkeleton height={96} />
    <AdminSkeleton height={96} />
    <AdminSkeleton height={160} />
  </>
);
