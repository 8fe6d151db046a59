import { AdminSkeleton } from "@/ui/staff/AdminSkeleton";

/** Stands in place of a client's page until it has been read for the first time. */
export const DetailSkeleton = () => (
  <>
    <AdminSkeleton height={96} />
    <AdminSkeleton height={96} />
    <AdminSkeleton height={160} />
  </>
);
